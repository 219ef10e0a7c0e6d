import { isFeatureEnabled } from '@/core/flags/featureFlags'
import { type NotifyAskMoment, requestNotifyAsk } from '@/ui/device/notifyAsk'
import type { TimerState } from '../records/timer'
import { readFreeQuizLeft } from './freeQuizLeft'

const asked = new Set<string>()

/** Asks for the notification permission a moment later, once for each round (or other key) while the page lives. */
export function askNotifyOnce(moment: NotifyAskMoment, key: string, delay = 1600) {
  const ask = `${moment}:${key}`
  if (!isFeatureEnabled('daily_loop') || asked.has(ask)) return
  asked.add(ask)
  setTimeout(() => requestNotifyAsk(moment), delay)
}

/** Where a free quiz may still follow the round, its card asks instead: the sheet would cover it. */
export function askNotifyAfterRound({ sessionId, bookId }: TimerState) {
  const mayGetQuiz = bookId !== null && navigator.onLine && readFreeQuizLeft() !== 0
  if (sessionId && !mayGetQuiz) askNotifyOnce('round', sessionId)
}
