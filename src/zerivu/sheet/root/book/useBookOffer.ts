import { useState } from 'react'
import { trackEvent } from '@/core/telemetry/telemetry'
import { useLatestCallback } from '@/ui/activity/useLatestCallback'
import type { ZerivuChat } from '../../../chat/useZerivuChat'
import type { TutorBookEntry } from '../../../entry/tutorProps'
import { bookOfferOf } from './bookOffer'

interface OfferHost {
  chat: Pick<ZerivuChat, 'messages' | 'busy' | 'again'>
  bookId: number | null
  books: readonly TutorBookEntry[]
  /** Changes the tutor's book. Rejects if that fails. */
  setBook: (bookId: number) => Promise<unknown>
  onNotice: (text: string) => void
}

/** Offers the book that the last question belongs to, and asks the question again once the book has changed. */
export function useBookOffer({ chat, bookId, books, setBook, onNotice }: OfferHost) {
  const [dismissedId, setDismissedId] = useState<string | null>(null)
  const lastAnswer = chat.messages.findLast(({ role }) => role === 'assistant')
  const offer = bookOfferOf({ busy: chat.busy, lastAnswer, bookId, books, dismissedId })

  const askAgain = useLatestCallback((messageId: string) => {
    // The student may have gone on meanwhile, and would pay for a question that nobody has asked again.
    if (chat.messages.at(-1)?.id === messageId) chat.again()
  })
  const onSwitch = useLatestCallback(() => {
    if (!offer) return
    trackEvent('ai_book_offer_switch')
    setBook(offer.entry.id).then(
      () => askAgain(offer.messageId),
      () => onNotice('کتاب عوض نشد؛ یه بار دیگه «تغییر کتاب» رو بزن.'),
    )
  })
  const onDismiss = useLatestCallback(() => {
    trackEvent('ai_book_offer_dismiss')
    setDismissedId(lastAnswer?.id ?? null)
  })
  return { offer, onSwitch, onDismiss }
}
