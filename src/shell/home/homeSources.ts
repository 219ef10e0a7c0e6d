import type { SavedThread } from '@/zerivu/homeLine'
import type { FollowedExam } from './plan/counselOffer'
import type { DailyChallenge } from './today/todayView'

// What the home screen's own cards are told by other areas, each with a line. Until an area stands it has nothing to tell.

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

/** The tutor's conversations, the one updated last first. */
export const useSavedThreads: () => SavedThread[] = () => noThreads

export const useDailyChallenge: (enabled: boolean) => DailyChallenge = () => noChallenge

/** Has the study room open its challenge when it is next seen. */
export const requestChallengeOpen: () => void = () => {}

/** The next sitting of the student's first exam. */
export const useFollowedExam: (enabled: boolean) => FollowedExam | null = () => null
