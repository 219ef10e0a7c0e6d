import { StudyReminders } from '@/study/data/outside/reminders'
import type { NoticeItem } from './reminders'

/** Replaces the planned notices; the reminders of the student's tasks stay. */
export const scheduleNoticeItems = (items: NoticeItem[]) =>
  StudyReminders.setReminders({ group: 'notice', items }).catch(() => {})

/** Null when the app can't tell. */
export const readNoticeSwitch = (): Promise<boolean | null> =>
  StudyReminders.noticeEnabled().then(
    ({ enabled }) => enabled,
    () => null,
  )

export const isPushAvailable = (): Promise<boolean> =>
  StudyReminders.pushAvailable().then(
    ({ available }) => available,
    () => false,
  )
