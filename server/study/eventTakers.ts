import type { RewardItem } from '@/core/session/records'
import type { ApiServer } from '../core/server'
import type { Account } from '../core/state'
import { takeReadingEvents } from '../reading/takeReadingEvents'
import type { StudyEvent } from './studyEvent'
import { takeLessonEvents } from './takeLessonEvents'
import { takeMarkEvents } from './takeMarkEvents'
import { takePlanEvents } from './takePlanEvents'
import { takeRoundEvents } from './takeRoundEvents'

/** Gets the new events of one batch, oldest first, and tells what it granted for them. */
type EventTaker = (
  server: ApiServer,
  student: Account,
  events: StudyEvent[],
  tellReward: (reward: RewardItem | null) => void,
) => void

/** The function that takes the events of each kind, by the first word of their type. */
export const eventTakers: Record<string, EventTaker> = {
  'task.': takePlanEvents,
  'routine.': takePlanEvents,
  'preferences.': takePlanEvents,
  'avatar.': takePlanEvents,
  'focus.': takeRoundEvents,
  'timer.': takeRoundEvents,
  'reading.complete': takeLessonEvents,
  'reading.progress': takeReadingEvents,
  'annotation.': takeMarkEvents,
  'bookmark.': takeMarkEvents,
}
