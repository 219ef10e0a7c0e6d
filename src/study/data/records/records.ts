import { z } from 'zod'
import { avatarFieldSchema, defaultAvatar } from '@/avatar/data/avatar'
import { byId, findUnchanged } from '@/study/data/records/unchanged'

// The records of the student's study data: what the server sends and receives in snake_case, what only the device
// keeps in camelCase. Days are keys as 2026-03-21 in Tehran, clock times are HH:MM, instants are ISO texts.

export const timerModes = ['pomodoro', 'countdown', 'stopwatch'] as const
export type TimerMode = (typeof timerModes)[number]
export type TimerPhase = 'focus' | 'short' | 'long'
export type TimerStatus = 'idle' | 'running' | 'paused'

export const alertSounds = ['chime', 'bell', 'soft', 'digital', 'none'] as const
export type AlertSound = (typeof alertSounds)[number]

/** The length of every stopwatch round: four hours. */
export const stopwatchCapSeconds = 14400

const count = z.int().min(0)
const counted = count.default(0)
const text = z.string()
const textOrNull = text.nullable().default(null)
const intOrNull = z.int().nullable().default(null)
const off = z.boolean().default(false)
const on = z.boolean().default(true)
const minutes = (max: number) => z.int().min(1).max(max)
const mode = z.enum(timerModes).default('pomodoro').catch('pomodoro')

// Preferences

/** The later settings, which a stored record may lack; they are repaired together. */
export const timerSettingsFields = z.object({
  timer_mode: mode,
  countdown_minutes: minutes(180).default(45).catch(45),
  alert_focus_sound: z.enum(alertSounds).default('chime').catch('chime'),
  alert_break_sound: z.enum(alertSounds).default('soft').catch('soft'),
  alert_vibrate: on,
  alert_alarm_stream: off,
  alert_ongoing: on,
  alert_start: on,
})

export const studyPreferencesSchema = z.object({
  avatar: avatarFieldSchema,
  focus_minutes: minutes(180).default(25),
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

/** Reads a record of the device's database: what it lacks or holds wrongly must not cost the student the rest. */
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

export function focusSecondsForMode(
  timerMode: TimerMode,
  preferences: Pick<StudyPreferences, 'focus_minutes' | 'countdown_minutes'>,
) {
  if (timerMode === 'stopwatch') return stopwatchCapSeconds
  return 60 * (timerMode === 'countdown' ? preferences.countdown_minutes : preferences.focus_minutes)
}

const atLeastOne = z.int().min(1)

export const focusRulesSchema = z.object({
  block_minutes: atLeastOne.default(25),
  min_reward_minutes: atLeastOne.default(20),
  checkin_minutes: atLeastOne.default(50),
  checkin_grace_minutes: atLeastOne.default(5),
  stopwatch_cap_minutes: atLeastOne.default(240),
  afarin_per_minute: counted,
  /** By timer mode. */
  block_afarin: z.record(text, count).default({}),
  lock_multiplier: atLeastOne.default(1),
  lock_full_percent: z.int().min(1).max(100).default(100),
})
export type FocusRules = z.infer<typeof focusRulesSchema>

/** In force until the server answers. */
export const defaultFocusRules: FocusRules = focusRulesSchema.parse({})

// Tasks and routines

export const taskMetricSchema = z.object({
  kind: z.enum(['tests', 'pages', 'count']),
  target: atLeastOne,
  done: counted,
  label: text.default(''),
})
export type TaskMetric = z.infer<typeof taskMetricSchema>

const metrics = z.array(taskMetricSchema).default([]).catch([])

export const taskPriorities = ['low', 'med', 'high'] as const

export const studyTaskSchema = z.object({
  id: text,
  title: text,
  priority: z.enum(taskPriorities),
  estimated_pomodoros: atLeastOne,
  completed_pomodoros: counted,
  book_id: intOrNull,
  book_ref: textOrNull,
  book_label: textOrNull,
  topic_id: textOrNull,
  topic_label: textOrNull,
  is_completed: z.boolean(),
  completed_at: textOrNull,
  /** The device's time of the last edit. */
  client_updated_at: text,
  focus_seconds: counted,
  due_date: textOrNull,
  start_time: textOrNull,
  remind_before_minutes: intOrNull,
  routine_id: textOrNull,
  metrics,
  is_skipped: off,
  exam_section_id: textOrNull,
  exam_links: z.array(text).optional().catch(undefined),
  page_from: intOrNull,
  page_to: intOrNull,
})
export type StudyTask = z.infer<typeof studyTaskSchema>

/** Tasks stored by earlier versions lack the later fields. */
export function completeStoredTask(stored: StudyTask): StudyTask {
  if (stored.is_skipped !== undefined) return stored
  return {
    ...stored,
    focus_seconds: stored.focus_seconds ?? 0,
    due_date: stored.due_date ?? null,
    start_time: stored.start_time ?? null,
    remind_before_minutes: stored.remind_before_minutes ?? null,
    routine_id: stored.routine_id ?? null,
    metrics: stored.metrics ?? [],
    is_skipped: stored.is_skipped ?? false,
  }
}

export const studyRoutineSchema = z.object({
  id: text,
  title: text,
  book_id: intOrNull,
  book_ref: textOrNull,
  book_label: textOrNull,
  topic_id: textOrNull,
  topic_label: textOrNull,
  /** Bit 0 is Saturday, bit 6 Friday. */
  weekdays: z.int().min(1).max(127),
  start_date: text,
  end_date: textOrNull,
  start_time: textOrNull,
  remind_before_minutes: intOrNull,
  estimated_pomodoros: atLeastOne.default(1),
  metrics,
  is_active: on,
  client_updated_at: text,
})
export type StudyRoutine = z.infer<typeof studyRoutineSchema>

// Timer and rounds

export interface TimerState {
  id: 'timer'
  mode: TimerMode
  phase: TimerPhase
  status: TimerStatus
  /** Of the current phase. */
  durationSeconds: number
  focusDurationSeconds: number
  shortBreakDurationSeconds: number
  longBreakDurationSeconds: number
  longBreakEvery: number
  autoStartFocus: false
  autoStartBreaks: boolean
  /** While running, the seconds before the running segment; otherwise all of the phase. */
  elapsedSeconds: number
  /** Stopwatch check-ins confirmed. */
  checkedBlocks: number
  checkinMissed: boolean
  /** From one stopwatch check-in to the next. */
  blockSeconds: number
  checkinGraceSeconds: number
  rewardBlockSeconds: number
  startedAt: string | null
  /** Start and planned end of the running segment; null unless running. */
  segmentStartedAt: string | null
  endsAt: string | null
  /** The focus round; it stays through the break that follows. */
  sessionId: string | null
  taskId: string | null
  bookId: number | null
  bookRef: string | null
  bookLabel: string | null
  topicId: string | null
  topicLabel: string | null
  completedFocuses: number
  /** The round last finished or reset, so that it is never finished twice. */
  finalizedSessionId: string | null
  /** In ms; the newer record wins where two meet. */
  updatedAt: number
}

/** What a timer takes over from the preferences. */
export function timerLengths(preferences: StudyPreferences) {
  return {
    focusDurationSeconds: 60 * preferences.focus_minutes,
    shortBreakDurationSeconds: 60 * preferences.short_break_minutes,
    longBreakDurationSeconds: 60 * preferences.long_break_minutes,
    longBreakEvery: preferences.long_break_every,
    autoStartFocus: false as const,
    autoStartBreaks: preferences.auto_start_breaks,
  }
}

export function timerBlocks(rules: FocusRules) {
  return {
    blockSeconds: 60 * rules.checkin_minutes,
    checkinGraceSeconds: 60 * rules.checkin_grace_minutes,
    rewardBlockSeconds: 60 * rules.block_minutes,
  }
}

export function createIdleTimer(preferences: StudyPreferences = defaultStudyPreferences): TimerState {
  return {
    id: 'timer',
    mode: preferences.timer_mode,
    phase: 'focus',
    status: 'idle',
    durationSeconds: focusSecondsForMode(preferences.timer_mode, preferences),
    ...timerLengths(preferences),
    elapsedSeconds: 0,
    checkedBlocks: 0,
    checkinMissed: false,
    ...timerBlocks(defaultFocusRules),
    startedAt: null,
    segmentStartedAt: null,
    endsAt: null,
    sessionId: null,
    taskId: null,
    bookId: null,
    bookRef: null,
    bookLabel: null,
    topicId: null,
    topicLabel: null,
    completedFocuses: 0,
    finalizedSessionId: null,
    updatedAt: Date.now(),
  }
}

/** A focus round finished on this device. */
export interface FocusSession {
  /** The timer's sessionId. */
  id: string
  bookId: number | null
  bookRef: string | null
  elapsedSeconds: number
  isFullPomodoro: boolean
  /** Rounds earned; missing on some that the native timer finished. */
  rounds?: number
  completedAt: string
  syncEventId: string
  /** The server has counted it, and since when, in ms. */
  synced: boolean
  syncedAt?: number
}

export const activeSessionSchema = z.object({
  id: text,
  status: z.enum(['running', 'paused', 'completed', 'cancelled', 'superseded']),
  mode,
  task_id: textOrNull,
  book_id: intOrNull,
  book_ref: textOrNull,
  book_label: textOrNull,
  topic_id: textOrNull,
  topic_label: textOrNull,
  planned_seconds: z.int().min(60),
  elapsed_seconds: count,
  started_at: text,
  segment_started_at: textOrNull,
  ends_at: textOrNull,
  completed_at: textOrNull,
  is_full_pomodoro: off,
  rounds: counted,
  checked_blocks: counted,
})
export type ActiveSession = z.infer<typeof activeSessionSchema>

// Replies of the server

export const todayStatsSchema = z.object({
  focus_seconds: counted,
  completed_pomodoros: counted,
  completed_tasks: counted,
  task_count: counted,
})
export type TodayStats = z.infer<typeof todayStatsSchema>

export const studyDaySchema = z.object({
  date: text,
  focus_seconds: counted,
  /** The day's flame was lit. */
  lit: off,
})
export type StudyDay = z.infer<typeof studyDaySchema>

/** Reads only what has changed since the last list. */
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

export const studyRewardSchema = z.object({
  rule: text,
  kind: text,
  amount: z.int(),
  label: text,
  capped: off,
  currency: z.enum(['afarin', 'velmor']).default('afarin').catch('afarin'),
})
export type StudyReward = z.infer<typeof studyRewardSchema>

export const syncResultSchema = z.object({
  ...bootstrapSchema.shape,
  acked_event_ids: z.array(text).default([]),
  rewards: z.array(studyRewardSchema).default([]),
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

// The study room

const activity = z.enum(['focus', 'break', 'paused'])
const prizes = z.array(count).default([0, 0, 0])

export const presenceEntrySchema = z.object({
  presence_id: text,
  first_name: text,
  avatar: avatarFieldSchema,
  is_self: off,
  activity: activity.default('focus'),
  mode,
  avatar_seed: text.default(''),
  book_label: textOrNull,
  topic_label: textOrNull,
  started_at: text,
  ends_at: text,
})
export type PresenceEntry = z.infer<typeof presenceEntrySchema>

export const presenceListSchema = z.object({
  items: z.array(presenceEntrySchema).default([]),
  total: counted,
  offset: counted,
  limit: atLeastOne.default(50),
  server_time: text,
})
export type PresenceList = z.infer<typeof presenceListSchema>

export const boardEntrySchema = z.object({
  presence_id: text,
  first_name: text,
  avatar: avatarFieldSchema,
  rank: atLeastOne,
  today_seconds: counted,
  is_self: off,
  here: off,
  activity: activity.nullable().default(null),
  mode: z.enum(timerModes).nullable().default(null).catch(null),
  book_label: textOrNull,
  topic_label: textOrNull,
  started_at: textOrNull,
  /** By kind of cheer. */
  cheers: z.record(text, count).default({}).catch({}),
})
export type BoardEntry = z.infer<typeof boardEntrySchema>

export const boardWinnerSchema = z.object({
  rank: atLeastOne,
  first_name: text,
  avatar: avatarFieldSchema,
  seconds: counted,
  is_self: off,
  prize: counted,
  presence_id: text.default(''),
})
export type BoardWinner = z.infer<typeof boardWinnerSchema>

export const boardYesterdaySchema = z.object({
  day: text,
  winners: z.array(boardWinnerSchema).default([]),
  self_rank: intOrNull,
  self_prize: counted,
})
export type BoardYesterday = z.infer<typeof boardYesterdaySchema>

export const studyBoardSchema = z.object({
  items: z.array(boardEntrySchema).default([]),
  total: counted,
  offset: counted,
  limit: atLeastOne.default(30),
  self_rank: intOrNull,
  self_seconds: counted,
  leader_seconds: counted,
  here: counted,
  focusing: counted,
  resting: counted,
  server_time: text,
  prizes,
  min_seconds: counted,
  ends_at: textOrNull,
  yesterday: boardYesterdaySchema.nullable().default(null),
  hidden_count: counted,
})
export type StudyBoard = z.infer<typeof studyBoardSchema>

export const leagueEntrySchema = boardEntrySchema.extend({ anonymous: off, score: counted })
export type LeagueEntry = z.infer<typeof leagueEntrySchema>

export const leagueResultSchema = z.object({
  week: text,
  tier: count,
  tier_after: count,
  outcome: z.enum(['up', 'down', 'stay']),
  rank: atLeastOne,
  size: count,
  newcomer: off,
  seconds: counted,
  score: counted,
  prize: counted,
})
export type LeagueResult = z.infer<typeof leagueResultSchema>

export const leagueSchema = z.object({
  enabled: on,
  week: text,
  tier: counted,
  newcomer: off,
  tiers: z.array(text).default([]),
  joined: off,
  items: z.array(leagueEntrySchema).default([]),
  size: counted,
  self_seconds: counted,
  leader_seconds: counted,
  self_score: counted,
  leader_score: counted,
  promote: counted,
  demote: counted,
  min_score: counted,
  newcomer_start: counted,
  min_seconds: counted,
  self_rank: intOrNull,
  bars: z.array(count).default([]),
  next_bar: count.nullable().default(null),
  keep_bar: count.nullable().default(null),
  counted_rules: z.array(text).default([]),
  starts_at: textOrNull,
  prizes,
  server_time: text,
  ends_at: text,
  result: leagueResultSchema.nullable().default(null),
})
export type LeagueState = z.infer<typeof leagueSchema>
