import { z } from 'zod'
import { count, counted, int, intOrZero, off, on, text, textOrNull } from '@/core/records/fields'

const costQuotesSchema = z.object({
  chat: z.number(),
  chat_deep: z.number().default(15),
  image_chat: z.number(),
  quiz: z.number(),
  essay_grade: z.number(),
  podcast: z.number().default(40),
  counsel: z.number().default(10),
  quiz_by_count: z.record(z.string(), z.number()).default({}),
  podcast_by_seconds: z.record(z.string(), z.number()).default({}),
})
/** What each charged action costs, in velmor. */
export type CostQuotes = z.infer<typeof costQuotesSchema>

/** The prices until the server has sent its own. */
export const defaultCosts: CostQuotes = {
  chat: 10,
  chat_deep: 15,
  image_chat: 15,
  quiz: 15,
  essay_grade: 3,
  podcast: 40,
  counsel: 10,
  quiz_by_count: {},
  podcast_by_seconds: {},
}

const conversionOf = (amount: z.ZodNumber) =>
  z.object({
    /** Afarin per velmor. */
    rate: amount,
    weekly_cap: amount,
    used_this_week: amount,
    remaining: amount,
    resets_at: text,
  })
export type ConversionStatus = z.infer<ReturnType<typeof conversionOf>>

const walletLotSchema = z.object({
  /** Where the lot came from; `plan` marks one that is no gift. */
  source: text,
  label: text,
  remaining: int,
  expires_at: textOrNull,
})
export type WalletLot = z.infer<typeof walletLotSchema>

export const walletSchema = z.object({
  total: intOrZero,
  /** The free allowance, which refills by itself. */
  free: intOrZero,
  /** Velmor beyond the free allowance, gifts included. */
  reserve: intOrZero,
  held: intOrZero,
  available: intOrZero,
  free_cap: int.default(60),
  refill_step: int.default(10),
  refill_interval_seconds: int.default(14_400),
  next_refill_at: textOrNull,
  full_at: textOrNull,
  server_time: text,
  quotes: costQuotesSchema.default(defaultCosts),
  conversion: conversionOf(z.number()).nullable().default(null),
  afarin: intOrZero,
  lots: z.array(walletLotSchema).default([]),
})
export type Wallet = z.infer<typeof walletSchema>

export const redeemResultSchema = z.object({
  amount: int,
  wallet: walletSchema,
  /** A handout that the code unlocked for good. */
  resource_id: textOrNull,
  resource_title: textOrNull,
})

const afarinEntrySchema = z.object({
  id: text,
  kind: text,
  rule: textOrNull,
  label: text,
  /** Below 0 for what was spent. */
  amount: int,
  at: text,
})
export type AfarinEntry = z.infer<typeof afarinEntrySchema>

const afarinWaySchema = z.object({
  rule: text,
  kind: text,
  title: text,
  body: text,
  amount: int,
  currency: z.enum(['afarin', 'velmor']).default('afarin'),
  done: off,
})
export type AfarinWay = z.infer<typeof afarinWaySchema>

export const afarinSummarySchema = z.object({
  balance: intOrZero,
  today_total: intOrZero,
  /** What counts towards the daily cap. */
  earned_today: intOrZero,
  /** 0 when no cap is shown. */
  daily_cap: intOrZero,
  streak_days: intOrZero,
  today: z.array(afarinEntrySchema).default([]),
  history: z.array(afarinEntrySchema).default([]),
  ways: z.array(afarinWaySchema).default([]),
  conversion: conversionOf(int),
})

export const afarinHistoryPageSchema = z.object({
  items: z.array(afarinEntrySchema).default([]),
  next_cursor: textOrNull,
})

export const economyConfigSchema = z.object({
  free: z.object({ cap: int, step: int, interval_seconds: int, start_full: on }),
  costs: z.record(z.string(), int).default({}),
  conversion: z.object({ afarin_per_velmor: int, weekly_cap: int }),
  invite: z.object({
    inviter_velmor: int,
    invitee_velmor: int,
    /** Questions that the friend must ask, on so many different days. */
    activation_questions: intOrZero,
    activation_days: int.default(1),
  }),
  afarin_daily_cap: int,
  rewards: z.record(z.string(), int).default({}),
  ways: z.array(afarinWaySchema).default([]),
  settings: z.record(z.string(), z.unknown()).default({}),
})
export type EconomyConfig = z.infer<typeof economyConfigSchema>

const inviteStatsSchema = z.object({
  total: intOrZero,
  verified: intOrZero,
  pending: intOrZero,
  velmor_earned: intOrZero,
})

export const inviteInfoSchema = z.object({
  code: text,
  link: text,
  inviter_velmor: int,
  invitee_velmor: int,
  activation_questions: intOrZero,
  activation_days: int.default(1),
  stats: inviteStatsSchema,
})
export type InviteInfo = z.infer<typeof inviteInfoSchema>

export const inviteRedeemResultSchema = z.object({
  ok: z.boolean(),
  invitee_velmor: intOrZero,
  referrer_name: textOrNull,
  error: textOrNull,
})

const inviteNewsItemSchema = z.object({
  id: text,
  friend_name: text,
  velmor: int,
  at: text,
})

export const inviteNewsSchema = z.object({ items: z.array(inviteNewsItemSchema) })
export type InviteNews = z.infer<typeof inviteNewsSchema>

const shopCatalogItemSchema = z.object({
  id: text,
  kind: z.string().default('widget'),
  slot: z.string().nullish(),
  /** In afarin. */
  price: count,
  owned: off,
})
export type ShopCatalogItem = z.infer<typeof shopCatalogItemSchema>

export const shopCatalogSchema = z.object({
  /** The afarin balance. */
  balance: counted,
  items: z.array(shopCatalogItemSchema).default([]),
})
export type ShopCatalog = z.infer<typeof shopCatalogSchema>

/** A server time in ms; one without a zone is UTC. */
export const parseServerTime = (text: string) => Date.parse(/z|[+-]\d{2}:?\d{2}$/i.test(text) ? text : `${text}Z`)
