import { StudyReminders } from '@/study/data/outside/reminders'
import type { NoticeItem } from './reminders'

/** Replaces the scheduled notices. Reminders for the student's tasks are in another group and are not affected. */
export const scheduleNoticeItems = (items: NoticeItem[]) =>
  StudyReminders.setReminders({ group: 'notice', items }).catch(() => {})

/** Returns whether Android has these notifications enabled, or null if that can't be read. */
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
