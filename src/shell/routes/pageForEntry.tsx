import { type ComponentType, lazy, type ReactNode } from 'react'
import type { BookRecord } from '@/core/nav/bookRecord'
import type { NavEntry, NavKind } from '@/core/nav/navEntry'
import { pages } from '../mounts'
import type { PageProps } from '../pages/pageProps'
import type { StackPage } from '../pages/stackState'
import type { ScreenActions } from '../screenActions'
import { TabsPage } from '../tabs/TabsPage'
import { FlagGate } from './FlagGate'

const BookStatusGate = lazy(async () => ({
  default: (await import('@/books/status/BookStatusGate')).BookStatusGate,
}))

interface PageContext {
  stack: readonly NavEntry[]
  books: BookRecord[]
  booksLoading: boolean
  actions: ScreenActions
  onRefresh: () => Promise<unknown>
}

/** The page of each entry of the stack. The tutor has none: it is a panel beside or over the pages. */
export function pageForEntry(entry: NavEntry, index: number, context: PageContext): StackPage[] {
  const { stack, books, booksLoading, actions, onRefresh } = context
  if (entry.kind === 'ai') return []
  if (entry.kind === 'tab') {
    const element = <TabsPage books={books} booksLoading={booksLoading} actions={actions} onRefresh={onRefresh} />
    return [{ key: `${index}/tabs`, motion: 'slide', scroll: false, element }]
  }
  const Page = pages[entry.kind] as ComponentType<PageProps> | undefined
  const book = bookOf(entry, stack.slice(0, index))
  if (!Page || (entry.kind === 'bookSection' && !book)) return []

  const rises = entry.kind === 'focus' || entry.kind === 'reader'
  const page = <Page entry={entry} book={book} books={books} actions={actions} />
  return [
    {
      key: `${index}/${keyOf(entry)}`,
      motion: rises ? 'rise' : 'slide',
      scroll: !rises,
      element: gated(entry.kind, book, actions.onBack, page),
    },
  ]
}

/** The book of an entry: its own, or that of the nearest book page below. */
function bookOf(entry: NavEntry, below: readonly NavEntry[]): BookRecord | null {
  if (entry.kind === 'book' || entry.kind === 'reader') return entry.book
  if (entry.kind !== 'bookSection') return null
  return below.findLast(other => other.kind === 'book')?.book ?? null
}

function keyOf(entry: NavEntry) {
  switch (entry.kind) {
    case 'book':
      return `book:${entry.book.id}`
    case 'bookSection':
      return `section:${entry.section}:${entry.chapterId ?? ''}`
    case 'reader':
      return `reader:${entry.attachment?.assetId ?? 'reader'}`
    case 'studyCrowd':
      return 'crowd'
    case 'duel':
      return `duel:${entry.id}`
    default:
      return entry.kind
  }
}

const flags = { duels: 'duels', duel: 'duels', memory: 'zerivu_memory' } as const

function gated(kind: NavKind, book: BookRecord | null, onBack: () => void, page: ReactNode) {
  if (kind === 'duels' || kind === 'duel' || kind === 'memory') {
    return (
      <FlagGate flag={flags[kind]} onBack={onBack}>
        {page}
      </FlagGate>
    )
  }
  if (!book) return page
  return (
    <BookStatusGate book={book} onBack={onBack}>
      {page}
    </BookStatusGate>
  )
}
