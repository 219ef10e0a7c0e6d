import { useEffect, useState } from 'react'
import { useShelfStore } from '@/books/store/shelf'
import {
  canShowFocusQuizOffer,
  clearFocusQuizOffer,
  isFocusQuizOfferCurrent,
  useFocusQuizOfferStore,
} from '../../data/afterRound/focusQuizOffer'
import type { TimerState } from '../../data/records/timer'
import { useStudyStore } from '../../data/store/studyStore'

/** The offer that may be shown now, or null. An offer that has expired is cleared. */
export function useShownOffer(timer: TimerState, today: string) {
  const { offer, restored } = useFocusQuizOfferStore()
  const isHydrated = useStudyStore(state => state.hydrated)
  const hasShelf = useShelfStore(({ ids }) => ids.length > 0)
  const [first] = useState(offer?.sessionId)

  const isExpired = isHydrated && offer !== null && !isFocusQuizOfferCurrent(offer, timer, today)
  useEffect(() => {
    if (isExpired) clearFocusQuizOffer()
  }, [isExpired])

  // Without a book, the student has to choose one, so there must be some.
  const isShown = isHydrated && canShowFocusQuizOffer(offer, timer, today) && (offer?.bookRef != null || hasShelf)
  return {
    offer: isShown ? offer : null,
    /** True when the round has ended before the student's eyes, and not before a reload or on another page. */
    isFresh: offer !== null && offer.sessionId !== first && offer.sessionId !== restored,
  }
}
