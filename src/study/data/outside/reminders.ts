import { registerPlugin } from '@capacitor/core'
import { isNativeAndroid } from '@/core/android/platform'
import { toPersianDigits } from '@/core/format/persian'
import { addDays, dayAgenda, tehranDayKey } from '../days/calendar'
import type { StudyRoutine, StudyTask } from '../records/tasks'

// Reminders of timed tasks, shown by the Android app also while the web view sleeps.

export interface ReminderItem {
  id: string
  /** In ms. */
  at: number
  title: string
  body: string
}

interface StudyReminders {
  /** Without a group: replaces the reminders of all tasks. */
  setReminders(options: { items: ReminderItem[]; group?: string }): Promise<void>
  clearAll(): Promise<void>
  pushAvailable(): Promise<{ available: boolean }>
  /** Whether the student has the app's notices switched on in the system. */
  noticeEnabled(): Promise<{ enabled: boolean }>
}

/** The Android app's own plugin. Its calls fail in a browser. */
export const StudyReminders = registerPlugin<StudyReminders>('StudyReminders')

const mostReminders = 64

export function upcomingReminders(
  tasks: readonly StudyTask[],
  routines: readonly StudyRoutine[],
  now = Date.now(),
  days = 7,
): ReminderItem[] {
  const today = tehranDayKey(now)
  const items = Array.from({ length: days }, (_, offset) => addDays(today, offset)).flatMap(day =>
    dayAgenda(day, tasks, routines, today).flatMap(({ task }) => {
      const lead = task.remind_before_minutes
      if (task.is_completed || task.due_date !== day || !task.start_time || lead === null) return []
      const at = Date.parse(`${day}T${task.start_time}:00+03:30`) - 60_000 * lead
      if (!(at > now)) return []
      const body = lead > 0 ? `${toPersianDigits(lead)} دقیقهٔ دیگه شروع می‌شه` : 'وقتشه؛ بزن بریم'
      return [{ id: task.id, at, title: task.title, body }]
    }),
  )
  return items.sort((a, b) => a.at - b.at).slice(0, mostReminders)
}

/** What the Android app was last given, so that it is told of changes only. */
let handedOver = ''

export function scheduleNativeReminders(tasks: readonly StudyTask[], routines: readonly StudyRoutine[]) {
  if (!isNativeAndroid()) return
  const items = upcomingReminders(tasks, routines)
  const text = JSON.stringify(items)
  if (text === handedOver) return
  handedOver = text
  StudyReminders.setReminders({ items }).catch(() => {
    if (handedOver === text) handedOver = ''
  })
}

export async function clearNativeReminders() {
  if (!isNativeAndroid()) return
  handedOver = ''
  await StudyReminders.clearAll().catch(() => {})
}
