import { type ChatMessage, findDataPart } from '../../../chat/messages'
import type { TutorBookEntry } from '../../../entry/tutorProps'

interface BookOffer {
  /** The message that made the offer. */
  messageId: string
  entry: TutorBookEntry
  higherGrade: boolean
}

interface OfferState {
  busy: boolean
  lastAnswer: ChatMessage | undefined
  /** The book that the tutor answers from. */
  bookId: number | null
  books: readonly TutorBookEntry[]
  dismissedId: string | null
}

/** Returns the book that the last question belongs to, if it is another one that the student has. */
export function bookOfferOf({ busy, lastAnswer, bookId, books, dismissedId }: OfferState): BookOffer | null {
  const { id, higherGrade } = Object(findDataPart(lastAnswer, 'bookOffer')) as Record<string, unknown>
  const entry = books.find(book => book.id === id)
  if (busy || !lastAnswer || !entry || entry.id === bookId || lastAnswer.id === dismissedId) return null
  return { messageId: lastAnswer.id, entry, higherGrade: higherGrade === true }
}
