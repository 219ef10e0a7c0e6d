import { z } from 'zod'
import { avatarFieldSchema } from '@/avatar/data/avatar'
import { atLeastOne, count, counted, intOrNull, off, on, text, textOrNull } from '@/core/records/fields'
import { timerModeField, timerModes } from './preferences'

const activity = z.enum(['focus', 'break', 'paused'])
const prizes = z.array(count).default([0, 0, 0])

const presenceEntrySchema = z.object({
  presence_id: text,
  first_name: text,
  avatar: avatarFieldSchema,
  is_self: off,
  activity: activity.default('focus'),
  mode: timerModeField,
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

const boardEntrySchema = z.object({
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
  /** Holds the number of cheers of each kind. */
  cheers: z.record(text, count).default({}).catch({}),
})
export type BoardEntry = z.infer<typeof boardEntrySchema>

const boardWinnerSchema = z.object({
  rank: atLeastOne,
  first_name: text,
  avatar: avatarFieldSchema,
  seconds: counted,
  is_self: off,
  prize: counted,
  presence_id: text.default(''),
})
export type BoardWinner = z.infer<typeof boardWinnerSchema>

const boardYesterdaySchema = z.object({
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

const leagueEntrySchema = boardEntrySchema.extend({ anonymous: off, score: counted })
export type LeagueEntry = z.infer<typeof leagueEntrySchema>

const leagueResultSchema = z.object({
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
