import { z } from 'zod'
import { settings } from '@/core/settings'

/** What the Android app shows, and when. */
export interface NoticeItem {
  id: string
  /** In ms. */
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
/** What the server reminds of, so many hours after the student was last here. */
export type Reminder = z.infer<typeof reminderSchema>

const hour = 3_600_000
const day = 24 * hour
/** Tehran keeps no summer time. */
const tehranOffset = 3.5 * hour

/** When the reminder comes; null when that would be too late. */
export function reminderFireAt(reminder: Reminder, now: number): number | null {
  const earliest = now + reminder.after_hours * hour
  const startsAt = Date.parse(reminder.starts_at ?? '') || 0
  const at = afterQuietHours(Math.max(earliest, startsAt), reminder.quiet)
  return at >= Date.parse(reminder.ends_at ?? '') ? null : at
}

function afterQuietHours(at: number, quiet: Reminder['quiet']) {
  if (!quiet) return at
  const [from, to] = quiet
  const hourOfDay = Math.floor(((at + tehranOffset) % day) / hour)
  const isOverMidnight = from > to
  const isEvening = isOverMidnight && hourOfDay >= from
  const isMorning = hourOfDay < to && (isOverMidnight || hourOfDay >= from)
  if (!isEvening && !isMorning) return at
  const midnight = Math.floor((at + tehranOffset) / day) * day - tehranOffset
  return midnight + (isEvening ? day : 0) + to * hour
}

export const reminderItems = (reminders: readonly Reminder[], now: number): NoticeItem[] =>
  reminders.flatMap(reminder => {
    const at = reminderFireAt(reminder, now)
    if (at === null) return []
    const { id, title, body, url } = reminder
    return [{ id: `notice:${id}`, at, title, body, link: url.startsWith('/') ? settings.webAddress + url : url }]
  })
