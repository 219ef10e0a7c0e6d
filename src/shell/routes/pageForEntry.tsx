import type { ComponentType, ReactNode } from 'react'
import { ErrorBoundary } from '@/core/launch/ErrorBoundary'
import { lateComponent } from '@/core/launch/lateComponent'
import type { BookRecord } from '@/core/nav/bookRecord'
import type { NavEntry } from '@/core/nav/navEntry'
import { pages } from '../mounts'
import { LatePageSkeleton } from '../pages/LatePageSkeleton'
import { PageFailure } from '../pages/PageFailure'
import type { PageProps } from '../pages/pageProps'
import type { StackPage } from '../pages/stack/stackState'
import type { ScreenActions } from '../screenActions'
import { TabsPage } from '../tabs/TabsPage'
import { FlagGate } from './FlagGate'

const BookStatusGate = lateComponent(() => import('@/books/status/BookStatusGate').then(file => file.BookStatusGate), {
  when: 'idle',
  StandIn: LatePageSkeleton,
  Failure: PageFailure,
  isFrame: true,
})

interface PageContext {
  stack: readonly NavEntry[]
  books: BookRecord[]
  booksLoading: boolean
  actions: ScreenActions
  onRefresh: () => Promise<unknown>
}

/** Returns the page of a stack entry as a list of one or none. The tutor has no page, because it is a panel. */
export function pageForEntry(entry: NavEntry, index: number, context: PageContext): StackPage[] {
  const { stack, books, booksLoading, actions, onRefresh } = context
  if (entry.kind === 'ai') return []
  if (entry.kind === 'tab') {
    const element = <TabsPage books={books} booksLoading={booksLoading} actions={actions} onRefresh={onRefresh} />
    return [{ key: `${index}/tabs`, motion: 'slide', scroll: false, element }]
  }
  const Page = pages[entry.kind] as ComponentType<PageProps>
  const book = bookOf(entry, stack.slice(0, index))
  if (entry.kind === 'bookSection' && !book) return []

  const rises = entry.kind === 'focus' || entry.kind === 'reader'
  const page = <Page entry={entry} book={book} books={books} actions={actions} />
  return [
    {
      key: `${index}/${keyOf(entry, book)}`,
      motion: rises ? 'rise' : 'slide',
      scroll: !rises,
      dark: entry.kind === 'focus',
      element: (
        // A closed page stays mounted for a while. Reopening it creates a new entry, which clears an earlier error.
        <ErrorBoundary
          place={`page_${entry.kind}`}
          resetKey={entry}
          fallback={retry => <PageFailure trouble="broken" onRetry={retry} />}
        >
          {gated(entry, book, actions.onBack, page)}
        </ErrorBoundary>
      ),
    },
  ]
}

/** Returns the entry's own book or, for a book section, the book of the nearest book page below it. */
function bookOf(entry: NavEntry, below: readonly NavEntry[]): BookRecord | null {
  if (entry.kind === 'book' || entry.kind === 'reader') return entry.book
  if (entry.kind !== 'bookSection') return null
  return below.findLast(other => other.kind === 'book')?.book ?? null
}

function keyOf(entry: NavEntry, book: BookRecord | null) {
  switch (entry.kind) {
    case 'book':
      return `book:${entry.book.id}`
    case 'bookSection':
      return `section:${book?.id}:${entry.section}:${entry.chapterId ?? ''}`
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

function gated(entry: NavEntry, book: BookRecord | null, onBack: () => void, page: ReactNode) {
  const { kind } = entry
  if (kind === 'duels' || kind === 'duel' || kind === 'memory') {
    return (
      <FlagGate flag={flags[kind]} entry={entry} onBack={onBack}>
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
