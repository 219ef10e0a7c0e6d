export type NotifyAskMoment = 'zerivu' | 'focus' | 'round' | 'quiz' | 'challenge'

/** Moments for which the permission sheet shows its picture in place of the bell. */
export const notifyAskArtMoments: readonly NotifyAskMoment[] = ['round', 'quiz', 'challenge']

/** The root screen's sheets are fetched late, and a round may have been started before they are there. */
let waiting: NotifyAskMoment | null = null

/** Asks the root screen to offer the notification permission, if this is a good moment. */
export function requestNotifyAsk(moment: NotifyAskMoment) {
  waiting ??= moment
  window.dispatchEvent(new CustomEvent('velmor:notify-ask', { detail: moment }))
}

/** Returns the moment that waits for its answer, and clears it. */
export function takeNotifyAsk() {
  const moment = waiting
  waiting = null
  return moment
}
