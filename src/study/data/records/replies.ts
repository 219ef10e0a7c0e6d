import { z } from 'zod'
import { counted, intOrNull, off, text, textOrNull } from '@/core/records/fields'
import { rewardItemSchema } from '@/core/session/records'
import { defaultFocusRules, focusRulesSchema, studyPreferencesSchema } from './preferences'
import { studyRoutineSchema, studyTaskSchema } from './tasks'
import { activeSessionSchema } from './timer'
import { byId, findUnchanged } from './unchanged'

const todayStatsSchema = z.object({
  focus_seconds: counted,
  completed_pomodoros: counted,
  completed_tasks: counted,
  task_count: counted,
})
export type TodayStats = z.infer<typeof todayStatsSchema>

export const studyDaySchema = z.object({
  date: text,
  focus_seconds: counted,
  /** The day counts towards the streak, which is shown as a lit flame. */
  lit: off,
})
export type StudyDay = z.infer<typeof studyDaySchema>

/**
 * Returns a schema for a long list that rarely changes. It remembers the last list it parsed, reuses the records that
 * are unchanged and validates only the others, because validating a year of tasks in every response is slow.
 */
function longList<T extends { id: string }>(record: z.ZodType<T>) {
  let known = byId<T>([])
  return z
    .array(z.unknown())
    .default([])
    .transform((items, context) => {
      const unchanged = items.map(item => findUnchanged(known, item))
      const read = z.array(record).safeParse(items.filter((_, index) => !unchanged[index]))
      if (!read.success) {
        context.addIssue({ code: 'custom', message: read.error.message })
        return z.NEVER
      }
      const changed = read.data.values()
      const records = unchanged.map(before => before ?? changed.next().value!)
      known = byId(records)
      return records
    })
}

export const bootstrapSchema = z.object({
  timer_snapshot: z.record(text, z.unknown()).nullable().optional(),
  preferences: studyPreferencesSchema,
  tasks: longList(studyTaskSchema),
  routines: z.array(studyRoutineSchema).default([]),
  active_session: activeSessionSchema.nullable().default(null),
  today: todayStatsSchema,
  days: z.array(studyDaySchema).default([]),
  ever_focused: off,
  server_time: text,
  focus_rules: focusRulesSchema.default(defaultFocusRules),
})
export type StudyBootstrap = z.infer<typeof bootstrapSchema>

export const syncResultSchema = z.object({
  ...bootstrapSchema.shape,
  acked_event_ids: z.array(text).default([]),
  rewards: z.array(rewardItemSchema).default([]),
  /** The student's balance after the sync. */
  afarin: intOrNull,
})
export type SyncResult = z.infer<typeof syncResultSchema>

export const bookStudySummarySchema = z.object({
  book_id: z.int(),
  book_ref: text,
  focus_seconds: counted,
  completed_pomodoros: counted,
  last_studied_at: textOrNull,
})
export type BookStudySummary = z.infer<typeof bookStudySummarySchema>
