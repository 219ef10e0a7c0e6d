/*
 * Two effect hooks fill the query cache during a running focus round: one asks for the free quiz
 * at once, the other waits until 90 seconds before the end and asks for a break question. Both
 * store under the shared keys and cache options, so a later useQuery with the same key finds the
 * result or joins the request under way. Each effect builds its target from single timer fields,
 * so it runs again when one of those changes and not for each new timer object.
 */
import { useQueryClient } from '@tanstack/react-query'
import { useEffect } from 'react'
import {
  breakQuestionCacheOptions,
  breakQuestionKey,
  breakQuestionTarget,
  fetchBreakQuestion,
} from '../../data/afterRound/breakQuestion'
import { isFocusQuizDismissedToday } from '../../data/afterRound/focusQuizOffer'
import {
  focusQuizOfferCacheOptions,
  focusQuizTarget,
  freeQuizKey,
  requestFocusQuizOffer,
} from '../../data/afterRound/freeFocusQuiz'
import { readFreeQuizLeft } from '../../data/afterRound/freeQuizLeft'
import type { TimerState } from '../../data/records/timer'

// The server needs a while to write questions. It is asked while the round still runs, so that they are there at its end.

const beforeBreakMs = 90_000

const isFocusing = ({ phase, status }: TimerState) => phase === 'focus' && status === 'running'

export function usePrefetchFreeFocusQuiz(timer: TimerState, enabled: boolean) {
  const cache = useQueryClient()
  const { sessionId, bookId, topicId, bookRef } = timer
  const isWanted = enabled && isFocusing(timer)
  useEffect(() => {
    const target = isWanted && focusQuizTarget({ sessionId, bookId, topicId })
    // Only a count of exactly 0 stops the request; any other reading leaves the decision to the
    // server.
    if (!target || isFocusQuizDismissedToday(bookRef) || !navigator.onLine || readFreeQuizLeft() === 0) return
    void cache.prefetchQuery({
      queryKey: freeQuizKey(target.sessionId),
      queryFn: () => requestFocusQuizOffer(target),
      ...focusQuizOfferCacheOptions,
    })
  }, [cache, isWanted, sessionId, bookId, topicId, bookRef])
}

/** A round that may still get a free quiz needs no question in its break. */
export function usePrefetchBreakQuestion(timer: TimerState, enabled: boolean, hasFreeQuizzes: boolean) {
  const cache = useQueryClient()
  const { sessionId, bookId, topicId, topicLabel, bookRef, endsAt } = timer
  const isWanted = enabled && isFocusing(timer) && timer.mode === 'pomodoro'
  useEffect(() => {
    const target = isWanted && breakQuestionTarget({ sessionId, bookId, topicId, topicLabel })
    // Without an end time there is nothing to count back from, so no clock is set.
    if (!target || !endsAt || isFocusQuizDismissedToday(bookRef)) return
    const prefetch = () => {
      // Checked when the clock fires, not when it is set, because the connection and the free
      // count can change during the round.
      if (!navigator.onLine || (hasFreeQuizzes && readFreeQuizLeft() !== 0)) return
      void cache.prefetchQuery({
        queryKey: breakQuestionKey(target),
        queryFn: () => fetchBreakQuestion(target),
        ...breakQuestionCacheOptions,
      })
    }
    // With 25 minutes left this waits 1,500,000 - 90,000 = 1,410,000 ms. With 40 seconds left the
    // difference is -50,000, which becomes 0, so the request goes out at once.
    const clock = setTimeout(prefetch, Math.max(0, Date.parse(endsAt) - beforeBreakMs - Date.now()))
    // A pause or a moved end drops the old clock, so a request is not sent for an outdated end
    // time.
    return () => clearTimeout(clock)
  }, [cache, isWanted, sessionId, bookId, topicId, topicLabel, bookRef, endsAt, hasFreeQuizzes])
}
