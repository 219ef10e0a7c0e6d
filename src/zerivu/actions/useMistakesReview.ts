import { useEffect, useEffectEvent, useState } from 'react'
import { trackEvent } from '@/core/telemetry/telemetry'
import { type MistakesReview, markReviewed, type QuestionOrigin, type ReviewRequest } from '../cards/mistakes'
import type { ChatMessage } from '../chat/messages'
import type { ZerivuChat } from '../chat/useZerivuChat'
import type { TutorBookEntry } from '../entry/tutorProps'
import { reviewRequestText, reviewScope } from './reviewRequest'

interface ReviewHost {
  /** The book that the tutor answers from. */
  bookId: number | null
  books: readonly TutorBookEntry[]
  busy: boolean
  messages: readonly ChatMessage[]
  send: ZerivuChat['send']
  /** Changes the tutor's book. Rejects if that fails. */
  setBook: (bookId: number) => Promise<unknown>
  onNotice: (text: string) => void
}

/** Lets the student practise earlier mistakes with new problems, in the book that they come from. */
export function useMistakesReview({ bookId, books, busy, messages, send, setBook, onNotice }: ReviewHost) {
  const [switching, setSwitching] = useState(false)
  const [ready, setReady] = useState<ReviewRequest | null>(null)

  const ask = useEffectEvent(({ items }: ReviewRequest) => {
    markReviewed(items.map(({ id }) => id))
    send({ text: reviewRequestText(items), reply: true, scope: reviewScope(items) })
  })

  // The request is sent from an effect, because only the next render's `send` names the new book. If the student has
  // asked something else meanwhile, it waits for that answer.
  useEffect(() => {
    if (!ready || busy) return
    setReady(null)
    ask(ready)
  }, [ready, busy])

  function start(request: ReviewRequest) {
    if (busy || switching || ready) return
    trackEvent('ai_mistakes_review')
    if (request.bookId === null || request.bookId === bookId) return setReady(request)
    trackEvent('ai_mistakes_review_switch')
    setSwitching(true)
    setBook(request.bookId)
      .then(
        () => setReady(request),
        () => onNotice('کتاب عوض نشد؛ یه بار دیگه «مرور» رو بزن.'),
      )
      .finally(() => setSwitching(false))
  }

  const review: MistakesReview = {
    bookId,
    bookOf: id => books.find(entry => entry.id === id)?.book ?? null,
    start,
    switching,
  }
  return { review, origin: (messageId: string) => questionOrigin(messages, messageId, bookId) }
}

/** Returns where in the book the question before this message was asked. */
export function questionOrigin(
  messages: readonly ChatMessage[],
  messageId: string,
  bookId: number | null,
): QuestionOrigin {
  const index = messages.findIndex(({ id }) => id === messageId)
  const question = messages.slice(0, Math.max(0, index)).findLast(({ role }) => role === 'user')
  const { chapter, chapterId, goftar, goftarId } = question?.metadata ?? {}
  return {
    ...(bookId !== null && { bookId }),
    ...(chapter && chapterId && { chapter: { id: chapterId, label: chapter } }),
    ...(goftar && goftarId && { goftar: { id: goftarId, label: goftar } }),
  }
}
