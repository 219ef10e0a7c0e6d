import { isBookSection, parseReaderQuery } from '@/books/store/bookLookup'
import type { BookRecord } from '@/core/nav/bookRecord'
import type { BookSection, NavEntry, TabId } from '@/core/nav/navEntry'
import { tabOrder } from '../tabs/tabOrder'

interface ReaderPlace {
  resourceId: string | null
  page: number | null
}

/** A link to a book that the catalogue does not know yet. */
export interface PendingBookLink {
  ref: string
  deep: 'read' | 'ai' | null
  section: { section: BookSection; chapterId: string | null } | null
  /** Where to read, when `deep` is "read". */
  at: ReaderPlace | null
}

interface FragmentRoute {
  /** The entries of the stack, from the bottom to the top. */
  stack: NavEntry[]
  pending: PendingBookLink | null
}

const tab = (id: TabId): NavEntry => ({ kind: 'tab', tab: id })
const at = (...stack: NavEntry[]): FragmentRoute => ({ stack, pending: null })

function split(fragment: string) {
  const [path = '', ...query] = fragment.replace(/^#/, '').replace(/^\//, '').split('?')
  return { segments: decodeSegments(path), query: new URLSearchParams(query.join('?')) }
}

/** A link may be truncated or mistyped. One that can't be decoded names no screen. */
function decodeSegments(path: string) {
  try {
    return path.split('/').filter(Boolean).map(decodeURIComponent)
  } catch {
    return []
  }
}

/** Returns the page stack that a URL fragment describes. An unknown fragment opens the home tab. */
export function parseFragmentRoute(fragment: string, books: readonly BookRecord[]): FragmentRoute {
  const { segments, query } = split(fragment)
  const [area = '', place, id] = segments
  if (area === 'study' && place === 'duels') return at(tab('study'), { kind: 'duels' })
  if (area === 'study' && place === 'duel' && id) {
    return at(tab('study'), { kind: 'duels' }, { kind: 'duel', id })
  }
  if (area === 'study' && place === 'crowd') return at(tab('study'), { kind: 'studyCrowd' })
  if (area === 'gift') return at(tab('home'), { kind: 'occasion' })
  if (area === 'memory') return at(tab('profile'), { kind: 'memory' })
  if (area === 'handout' && place) return at(tab('library'))
  if (area === 'ai') return at(tab('home'), { kind: 'ai', bookId: null })
  if (area === 'focus') return at(tab('study'), { kind: 'focus' })
  if (area === 'book' && place) return bookRoute(segments, query, books)
  return at(tab(tabOrder.find(known => known === area) ?? 'home'))
}

function bookRoute([, ref, word, chapterId]: string[], query: URLSearchParams, books: readonly BookRecord[]) {
  const link: PendingBookLink = {
    ref: ref!,
    deep: word === 'read' || word === 'ai' ? word : null,
    section: isBookSection(word) ? { section: word, chapterId: chapterId ?? null } : null,
    at: word === 'read' ? parseReaderQuery(String(query)) : null,
  }
  const book = books.find(known => known.id === link.ref)
  if (!book) return { stack: [tab('library')], pending: link }
  const stack: NavEntry[] = [tab('library'), { kind: 'book', book }]
  if (link.at) stack.push({ kind: 'reader', book, ...link.at })
  else if (link.deep === 'ai') stack.push({ kind: 'ai', bookId: book.id })
  else if (link.section) stack.push({ kind: 'bookSection', ...link.section })
  return { stack, pending: null }
}

export function fragmentStudyView(fragment: string): 'plan' | null {
  const { segments } = split(fragment)
  return segments[0] === 'study' && segments[1] === 'tasks' ? 'plan' : null
}

interface HandoutLink {
  resourceId: string
  /** The code that unlocks the handout, if the link has one. */
  code: string | null
}

export function parseHandoutLink(fragment: string): HandoutLink | null {
  const { segments, query } = split(fragment)
  const [area, id] = segments
  return area === 'handout' && id ? { resourceId: id, code: query.get('code')?.trim() || null } : null
}
