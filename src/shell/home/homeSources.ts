import type { SavedThread } from '@/zerivu/homeLine'
import type { FollowedExam } from './plan/counselOffer'
import type { DailyChallenge } from './today/todayView'

// The home screen's own cards get the data of other areas through this file. Each export is an empty default until its
// area is connected here.

const noThreads: SavedThread[] = []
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

/** Returns the tutor's conversations, the most recently updated first. */
export const useSavedThreads: () => SavedThread[] = () => noThreads

export const useDailyChallenge: (enabled: boolean) => DailyChallenge = () => noChallenge

/** Asks the study room to open its challenge the next time it is shown. */
export const requestChallengeOpen: () => void = () => {}

/** Returns the next sitting of the student's first exam. */
export const useFollowedExam: (enabled: boolean) => FollowedExam | null = () => null
