import { z } from 'zod'
import { avatarFieldSchema, defaultAvatar } from '@/avatar/data/avatar'
import { clamp } from '@/core/clamp'
import { atLeastOne, count, counted, off, on, text } from '@/core/records/fields'

export const timerModes = ['pomodoro', 'countdown', 'stopwatch'] as const
export type TimerMode = (typeof timerModes)[number]
export const timerModeField = z.enum(timerModes).default('pomodoro').catch('pomodoro')

export const alertSounds = ['chime', 'bell', 'soft', 'digital', 'none'] as const
export type AlertSound = (typeof alertSounds)[number]

/** A stopwatch round ends by itself after four hours, so this is its duration. */
export const stopwatchCapSeconds = 14400

/** Neither a round nor a countdown is longer than three hours. */
export const longestFocusMinutes = 180

export const clampFocusMinutes = (wanted: number) => clamp(Math.round(wanted), 1, longestFocusMinutes)

const minutes = (max: number) => z.int().min(1).max(max)

/** These settings were added later, so a stored record may lack them. They are repaired as one group. */
const timerSettingsFields = z.object({
  timer_mode: timerModeField,
  countdown_minutes: minutes(longestFocusMinutes).default(45).catch(45),
  alert_focus_sound: z.enum(alertSounds).default('chime').catch('chime'),
  alert_break_sound: z.enum(alertSounds).default('soft').catch('soft'),
  alert_vibrate: on,
  alert_alarm_stream: off,
  alert_ongoing: on,
  alert_start: on,
})

export const studyPreferencesSchema = z.object({
  avatar: avatarFieldSchema,
  focus_minutes: minutes(longestFocusMinutes).default(25),
  short_break_minutes: minutes(60).default(5),
  long_break_minutes: minutes(90).default(15),
  long_break_every: z.int().min(2).max(10).default(4),
  auto_start_focus: off,
  auto_start_breaks: off,
  presence_enabled: on,
  ...timerSettingsFields.shape,
  subject_colors: z.record(text, text).default({}),
  updated_at: text.nullable().optional(),
})
export type StudyPreferences = z.infer<typeof studyPreferencesSchema>

export const defaultStudyPreferences: StudyPreferences = studyPreferencesSchema.parse({ avatar: defaultAvatar })

/**
 * Reads the preferences record of the device's database. It falls back on defaults instead of throwing, so that one
 * missing or invalid value does not cost the student all the other settings.
 */
export function repairStoredPreferences(stored: Record<string, unknown>): StudyPreferences {
  const known = { ...defaultStudyPreferences, ...stored } as StudyPreferences
  const settings = timerSettingsFields.safeParse(stored)
  const colors = stored.subject_colors
  return {
    avatar: avatarFieldSchema.parse(stored.avatar),
    focus_minutes: known.focus_minutes,
    short_break_minutes: known.short_break_minutes,
    long_break_minutes: known.long_break_minutes,
    long_break_every: known.long_break_every,
    auto_start_focus: known.auto_start_focus,
    auto_start_breaks: known.auto_start_breaks,
    presence_enabled: known.presence_enabled,
    ...(settings.success ? settings.data : timerSettingsFields.parse({})),
    subject_colors: colors && typeof colors === 'object' ? (colors as Record<string, string>) : {},
    ...(typeof stored.updated_at === 'string' && { updated_at: stored.updated_at }),
  }
}

/** Returns the fields that a `preferences.update` event carries. */
export function settingsOf({ avatar: _avatar, updated_at: _updatedAt, ...settings }: Partial<StudyPreferences>) {
  return settings
}

export function focusSecondsForMode(
  timerMode: TimerMode,
  preferences: Pick<StudyPreferences, 'focus_minutes' | 'countdown_minutes'>,
) {
  if (timerMode === 'stopwatch') return stopwatchCapSeconds
  return 60 * (timerMode === 'countdown' ? preferences.countdown_minutes : preferences.focus_minutes)
}

export const focusRulesSchema = z.object({
  block_minutes: atLeastOne.default(25),
  min_reward_minutes: atLeastOne.default(20),
  checkin_minutes: atLeastOne.default(50),
  checkin_grace_minutes: atLeastOne.default(5),
  stopwatch_cap_minutes: atLeastOne.default(240),
  afarin_per_minute: counted,
  /** The keys are timer modes. */
  block_afarin: z.record(text, count).default({}),
  lock_multiplier: atLeastOne.default(1),
  lock_full_percent: z.int().min(1).max(100).default(100),
})
export type FocusRules = z.infer<typeof focusRulesSchema>

/** These rules apply until the server has sent its own. */
export const defaultFocusRules: FocusRules = focusRulesSchema.parse({})
