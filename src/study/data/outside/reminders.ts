import { registerPlugin } from '@capacitor/core'
import { isNativeAndroid } from '@/core/android/platform'
import { toPersianDigits } from '@/core/format/persian'
import { minuteMs } from '@/core/time/durations'
import { addDays, dayAgenda, tehranDayKey } from '../days/calendar'
import type { StudyRoutine, StudyTask } from '../records/tasks'

// Reminders for tasks with a start time are handed to the Android app, which shows them even while the web view sleeps.

interface ReminderItem {
  id: string
  /** When the reminder is shown, in epoch milliseconds. */
  at: number
  title: string
  body: string
}

interface StudyReminders {
  /** Without a `group`, this replaces all task reminders. */
  setReminders(options: { items: ReminderItem[]; group?: string }): Promise<void>
  clearAll(): Promise<void>
  pushAvailable(): Promise<{ available: boolean }>
  /** Returns whether the app's notifications are enabled in the system settings. */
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
      const leadMinutes = task.remind_before_minutes
      if (task.is_completed || task.due_date !== day || !task.start_time || leadMinutes === null) return []
      const at = Date.parse(`${day}T${task.start_time}:00+03:30`) - minuteMs * leadMinutes
      if (!(at > now)) return []
      const body = leadMinutes > 0 ? `${toPersianDigits(leadMinutes)} دقیقهٔ دیگه شروع می‌شه` : 'وقتشه؛ بزن بریم'
      return [{ id: task.id, at, title: task.title, body }]
    }),
  )
  return items.sort((a, b) => a.at - b.at).slice(0, mostReminders)
}

/** The reminders last sent to the Android app, as JSON. An unchanged list is not sent again. */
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
