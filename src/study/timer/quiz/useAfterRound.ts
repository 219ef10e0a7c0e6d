import { useEffect, useState } from 'react'
import { useFeatureFlag } from '@/core/flags/useFeatureFlag'
import { trackEvent } from '@/core/telemetry/telemetry'
import { useEconomyConfig } from '@/economy/economyConfig'
import { useScreenActive } from '@/ui/env/screenActive'
import { shownBreakQuestions } from '../../data/afterRound/breakQuestion'
import { markFocusQuizOfferSeen } from '../../data/afterRound/focusQuizOffer'
import { shownFreeQuizzes } from '../../data/afterRound/freeFocusQuiz'
import { readFreeQuizLeft } from '../../data/afterRound/freeQuizLeft'
import { askNotifyOnce } from '../../data/afterRound/notifyAfterRound'
import { useTodayKey } from '../../data/days/today'
import type { TimerState } from '../../data/records/timer'
import { freeQuizDecision } from './freeQuizRules'
import { usePrefetchBreakQuestion, usePrefetchFreeFocusQuiz } from './prefetchQuizzes'
import { useBreakQuestion } from './useBreakQuestion'
import { useFreeFocusQuiz } from './useFreeFocusQuiz'
import { useShownOffer } from './useShownOffer'

/** The React Compiler caches a call by its arguments. The round is one of them so that each round reads anew. */
const freeLeftFor = (_sessionId: string | undefined, today: string) => readFreeQuizLeft(today)

/**
 * Decides what follows a focus round: the day's free quiz, or else a question in the break, or else the offer of a quiz
 * that costs velmor. It also asks for the questions ahead of time, and for the notification permission afterwards.
 */
export function useAfterRound(timer: TimerState) {
  const today = useTodayKey()
  const isActive = useScreenActive()
  const hasFreeQuizzes = useFeatureFlag('daily_loop')
  const { settings } = useEconomyConfig()
  const [openedIn, setOpenedIn] = useState<string | null>(null)

  const { offer, isFresh } = useShownOffer(timer, today)
  const sessionId = offer?.sessionId

  const free = useFreeFocusQuiz(offer, hasFreeQuizzes)
  const decision = freeQuizDecision({
    ...free,
    on: hasFreeQuizzes,
    offerShown: offer !== null,
    hasBook: offer !== null && offer.bookId !== null,
    freeLeftHint: freeLeftFor(sessionId, today),
  })

  const dailyBreakQuestions = settings['afarin.break_question.daily_max']
  const hasBreakQuestions = !(typeof dailyBreakQuestions === 'number' && dailyBreakQuestions <= 0)
  const inBreak = timer.phase !== 'focus'
  const pause = useBreakQuestion({ offer: decision === 'none' ? offer : null, inBreak, on: hasBreakQuestions })
  const isOpened = sessionId !== undefined && (openedIn === sessionId || Boolean(pause.question?.answer))
  const showsBreak = pause.state !== 'unavailable' && (isOpened || (pause.online && inBreak))

  usePrefetchFreeFocusQuiz(timer, hasFreeQuizzes)
  usePrefetchBreakQuestion(timer, hasBreakQuestions, hasFreeQuizzes)

  const card = !offer || decision === 'hold' ? null : decision === 'free' ? 'free' : showsBreak ? 'break' : 'paid'
  useEffect(() => {
    if (!isActive || !sessionId || !card) return
    if (card === 'free') reportOnce(shownFreeQuizzes, sessionId, 'focus_free_quiz_shown')
    else if (card === 'break') reportOnce(shownBreakQuestions, sessionId, 'break_question_shown')
    else markFocusQuizOfferSeen()
  }, [isActive, sessionId, card])

  // While a free quiz may still come, the permission sheet would cover it.
  const asksNow = isFresh && offer?.bookRef != null && decision === 'none' && free.load !== 'loading'
  useEffect(() => {
    if (asksNow && sessionId) askNotifyOnce('round', sessionId)
  }, [asksNow, sessionId])

  return {
    offer,
    isFresh,
    /** `free` also while the server is still asked whether there is a free quiz. */
    card: decision === 'hold' ? 'free' : card,
    free,
    pause: { ...pause, isOpened, open: () => setOpenedIn(sessionId ?? null) },
  }
}

function reportOnce(reported: Set<string>, sessionId: string, event: string) {
  if (reported.has(sessionId)) return
  reported.add(sessionId)
  trackEvent(event)
}
