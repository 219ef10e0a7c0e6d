import { z } from 'zod'
import { alertSounds, longestFocusMinutes } from '../data/records/preferences'

const minutes = (max: number) => z.int().min(1).max(max)

/** What the student sets about the timer, as the form holds it: a part of the preferences. */
export const timerSettingsSchema = z.object({
  focus_minutes: minutes(longestFocusMinutes),
  short_break_minutes: minutes(60),
  long_break_minutes: minutes(90),
  long_break_every: z.int().min(2).max(10),
  auto_start_focus: z.boolean(),
  auto_start_breaks: z.boolean(),
  presence_enabled: z.boolean(),
  alert_focus_sound: z.enum(alertSounds),
  alert_break_sound: z.enum(alertSounds),
  alert_vibrate: z.boolean(),
  alert_alarm_stream: z.boolean(),
  alert_ongoing: z.boolean(),
  alert_start: z.boolean(),
})
export type TimerSettings = z.infer<typeof timerSettingsSchema>
