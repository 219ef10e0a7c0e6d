import type { DailyChallenge } from './today/todayView'

// The home screen's own cards get the data of other areas through this file. Each export is an empty default until its
// area is connected here.

const noChallenge: DailyChallenge = {
  load: 'ready',
  status: 'off',
  started: false,
  finished: false,
  count: 0,
  label: null,
  prizes: [],
  result: null,
}

export const useDailyChallenge: (enabled: boolean) => DailyChallenge = () => noChallenge

/** Asks the study room to open its challenge the next time it is shown. */
export const requestChallengeOpen: () => void = () => {}
