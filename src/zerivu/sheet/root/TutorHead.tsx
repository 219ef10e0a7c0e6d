import { trackEvent } from '@/core/telemetry/telemetry'
import { useLatestCallback } from '@/ui/activity/useLatestCallback'
import { BookOfferBar } from '../../teachers/BookOfferBar'
import { ZerivuHeader } from '../ZerivuHeader'
import { useBookOffer } from './book/useBookOffer'
import { headerSubtitle } from './headerSubtitle'
import type { Tutor } from './useTutor'

/** The header of the tutor's sheet, with the offer to change the book. */
export function TutorHead({ tutor }: { tutor: Tutor }) {
  const { props, choices, book, chat, pills, openPanel, startNew, lastAnswer } = tutor
  const { onOpenWallet } = props
  const { offer, onSwitch, onDismiss } = useBookOffer({
    chat,
    bookId: book.id,
    books: props.books,
    setBook: book.setBook,
    onNotice: tutor.setNotice,
  })
  const { needsBook, isLoading: isBookLoading } = book
  const onClose = useLatestCallback(props.onClose)
  const onNew = useLatestCallback(() => {
    trackEvent('ai_new_chat')
    startNew()
  })
  return (
    <ZerivuHeader
      subtitle={headerSubtitle({ counsel: choices.counsel, needsBook, isBookLoading, lastAnswer })}
      pills={pills}
      onHistory={() => openPanel('history')}
      onNew={onNew}
      onClose={onClose}
      onOpenVelmor={() => onOpenWallet('energy')}
      onOpenAfarin={() => onOpenWallet('afarin')}
      burning={chat.busy}
      below={
        offer && (
          <BookOfferBar
            book={offer.entry.book}
            higherGrade={offer.higherGrade}
            onSwitch={onSwitch}
            onDismiss={onDismiss}
          />
        )
      }
    />
  )
}
