import { useLatestCallback } from '@/ui/activity/useLatestCallback'
import { useMistakesReview } from '../../actions/useMistakesReview'
import type { CardHost } from '../../cards/cardHost'
import { withCardProgress } from './cardProgress'
import type { Tutor } from './useTutor'

/** What the teaching cards inside the answers can do. It must not change with each piece of a streaming answer. */
export function useCardHostValue({ chat, book, props, prices, setNotice, askFromCard }: Tutor): CardHost {
  const { messages, busy, setMessages } = chat
  const mistakes = useMistakesReview({
    bookId: book.id,
    books: props.books,
    busy,
    messages,
    send: chat.send,
    setBook: book.setBook,
    onNotice: setNotice,
  })
  const origin = useLatestCallback(mistakes.origin)
  const start = useLatestCallback(mistakes.review.start)
  const bookOf = useLatestCallback(mistakes.review.bookOf)
  const { bookId, switching } = mistakes.review
  const photoCost = prices.costs.image_chat
  return {
    send: (text, files) => askFromCard({ text, files, reply: true }),
    update: (messageId, cardId, progress) =>
      setMessages(current => withCardProgress(current, messageId, cardId, progress)),
    busy,
    photoCost,
    origin,
    review: { bookId, bookOf, start, switching },
  }
}
