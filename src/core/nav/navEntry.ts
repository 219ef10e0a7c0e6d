import type { BookRecord } from './bookRecord'

export type TabId = 'home' | 'study' | 'library' | 'profile'

export const bookSections = [
  'progress',
  'time',
  'chapters',
  'chapter',
  'videos',
  'notes',
  'questions',
  'mine',
  'materials',
] as const
export type BookSection = (typeof bookSections)[number]

/** A file of a study note, which the reader opens in place of the book's own. */
export interface NoteAttachment {
  assetId: string
  name: string
  mime: string
}

/** One screen of the stack above the bottom tabs. */
export type NavEntry =
  | { kind: 'tab'; tab: TabId }
  | { kind: 'book'; book: BookRecord }
  | { kind: 'bookSection'; section: BookSection; chapterId: string | null }
  | {
      kind: 'reader'
      book: BookRecord
      page: number | null
      resourceId?: string | null
      attachment?: NoteAttachment
      /** A counter that changes with every jump, so that the reader also reacts to a second jump to the same page. */
      jump?: number
    }
  | { kind: 'ai'; bookId: string | null }
  | { kind: 'focus' }
  | { kind: 'studyCrowd' }
  | { kind: 'duels' }
  | { kind: 'duel'; id: string }
  | { kind: 'occasion' }
  | { kind: 'memory' }

export type NavKind = NavEntry['kind']
export type EntryOf<Kind extends NavKind> = Extract<NavEntry, { kind: Kind }>

/** Builds the query for a reader position, `?r=<resource>&p=<page>`, leaving out what is not set. */
function readerQuery(resourceId: string | null, page: number | null): string {
  const query = new URLSearchParams()
  if (resourceId) query.set('r', resourceId)
  if (page !== null && Number.isFinite(page) && page >= 1) query.set('p', String(Math.floor(page)))
  const text = query.toString()
  return text && `?${text}`
}

const answered = new WeakSet<NavEntry>()

/** Takes the request out of a section's route, such as the new note of `mine/note`. A reload would make it again. */
export const forgetRequest = (entry: EntryOf<'bookSection'>) => void answered.add(entry)

interface ReaderPlace {
  page: number
  resourceId: string | null
}

const reachedPlaces = new WeakMap<NavEntry, ReaderPlace>()

/**
 * Puts the place that the student has reached into the reader's route, so that a reload opens it again. A page alone
 * would not do: without a volume the reader opens the one that was read last, which may have been in another window.
 */
export const noteReachedPlace = (entry: EntryOf<'reader'>, place: ReaderPlace) => void reachedPlaces.set(entry, place)

/** Returns the fragment route of the stack's top screen. */
export function stackRoute(stack: readonly NavEntry[]): string {
  const top = stack.at(-1)
  switch (top?.kind) {
    case undefined:
      return '#/home'
    case 'tab':
      return `#/${top.tab}`
    case 'book':
      return `#/book/${top.book.id}`
    case 'bookSection': {
      const open = stack.findLast(entry => entry.kind === 'book')
      const chapter = top.chapterId && !answered.has(top) ? `/${top.chapterId}` : ''
      return `#/book/${open?.book.id ?? ''}/${top.section}${chapter}`
    }
    case 'reader': {
      const { resourceId, page } = reachedPlaces.get(top) ?? top
      return `#/book/${top.book.id}/read${readerQuery(resourceId ?? null, page)}`
    }
    case 'ai':
      return top.bookId ? `#/book/${top.bookId}/ai` : '#/ai'
    case 'focus':
      return '#/focus'
    case 'studyCrowd':
      return '#/study/crowd'
    case 'duels':
      return '#/study/duels'
    case 'duel':
      return `#/study/duel/${encodeURIComponent(top.id)}`
    case 'occasion':
      return '#/gift'
    case 'memory':
      return '#/memory'
  }
}
