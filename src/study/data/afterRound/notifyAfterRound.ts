import { isFeatureEnabled } from '@/core/flags/featureFlags'
import { type NotifyAskMoment, requestNotifyAsk } from '@/ui/device/notifyAsk'
import type { TimerState } from '../records/timer'
import { readFreeQuizLeft } from './freeQuizLeft'

const asked = new Set<string>()

/** Asks for the notification permission after a delay, at most once per moment and key until the page reloads. */
export function askNotifyOnce(moment: NotifyAskMoment, key: string, delayMs = 1600) {
  const ask = `${moment}:${key}`
  if (!isFeatureEnabled('daily_loop') || asked.has(ask)) return
  asked.add(ask)
  setTimeout(() => requestNotifyAsk(moment), delayMs)
}

/**
 * Asks for the notification permission after a round, unless a free quiz may follow. The permission sheet would cover
 * the quiz card, so in that case the asking is left to the card.
 */
export function askNotifyAfterRound({ sessionId, bookId }: TimerState) {
  const mayGetQuiz = bookId !== null && navigator.onLine && readFreeQuizLeft() !== 0
  if (sessionId && !mayGetQuiz) askNotifyOnce('round', sessionId)
}
