import { z } from 'zod'
import { settings } from '@/core/settings'
import { dayMs, hourMs } from '@/core/time/durations'
import { startOfTehranDay } from '@/core/time/tehranDays'

/** A notification for the Android app to schedule. */
export interface NoticeItem {
  id: string
  /** When it is shown, in ms since the epoch. */
  at: number
  title: string
  body: string
  /** Where the notice leads. */
  link: string
}

export const reminderSchema = z.object({
  id: z.string(),
  title: z.string(),
  body: z.string().default(''),
  url: z.string().default('/'),
  after_hours: z.number().int().positive(),
  starts_at: z.string().nullish(),
  /** At this instant and later the notice is not shown any more. */
  ends_at: z.string().nullish(),
  /** Hours in Tehran, from the first up to the second, during which no notice comes. */
  quiet: z.tuple([z.number().int(), z.number().int()]).nullish(),
})
/** A reminder from the server, which fires `after_hours` hours after the student's last visit. */
export type Reminder = z.infer<typeof reminderSchema>

/** Returns when the reminder fires, or null if that would be at or after its end. */
function reminderFireAt(reminder: Reminder, now: number): number | null {
  const earliest = now + reminder.after_hours * hourMs
  const startsAt = Date.parse(reminder.starts_at ?? '') || 0
  const at = afterQuietHours(Math.max(earliest, startsAt), reminder.quiet)
  return at >= Date.parse(reminder.ends_at ?? '') ? null : at
}

function afterQuietHours(at: number, quiet: Reminder['quiet']) {
  if (!quiet) return at
  const [from, to] = quiet
  const midnight = startOfTehranDay(at)
  const hourOfDay = Math.floor((at - midnight) / hourMs)
  const isOverMidnight = from > to
  const isEvening = isOverMidnight && hourOfDay >= from
  const isMorning = hourOfDay < to && (isOverMidnight || hourOfDay >= from)
  if (!isEvening && !isMorning) return at
  return midnight + (isEvening ? dayMs : 0) + to * hourMs
}

export const reminderItems = (reminders: readonly Reminder[], now: number): NoticeItem[] =>
  reminders.flatMap(reminder => {
    const at = reminderFireAt(reminder, now)
    if (at === null) return []
    const { id, title, body, url } = reminder
    return [{ id: `notice:${id}`, at, title, body, link: url.startsWith('/') ? settings.webAddress + url : url }]
  })
