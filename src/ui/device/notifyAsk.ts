export type NotifyAskMoment = 'zerivu' | 'focus' | 'round' | 'quiz' | 'challenge'

/** Moments for which the permission sheet shows its picture in place of the bell. */
export const notifyAskArtMoments: readonly NotifyAskMoment[] = ['round', 'quiz', 'challenge']

/** Asks the root screen to offer the notification permission, if this is a good moment. */
export function requestNotifyAsk(moment: NotifyAskMoment) {
  window.dispatchEvent(new CustomEvent('velmor:notify-ask', { detail: moment }))
}
