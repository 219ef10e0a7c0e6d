import { z } from 'zod'

const count = z.number().int()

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
    resets_at: z.string(),
  })
export type ConversionStatus = z.infer<ReturnType<typeof conversionOf>>

const walletLotSchema = z.object({
  /** Where the lot came from; `plan` marks one that is no gift. */
  source: z.string(),
  label: z.string(),
  remaining: count,
  expires_at: z.string().nullable().default(null),
})
export type WalletLot = z.infer<typeof walletLotSchema>

export const walletSchema = z.object({
  total: count.default(0),
  /** The free allowance, which refills by itself. */
  free: count.default(0),
  /** Velmor beyond the free allowance, gifts included. */
  reserve: count.default(0),
  held: count.default(0),
  available: count.default(0),
  free_cap: count.default(60),
  refill_step: count.default(10),
  refill_interval_seconds: count.default(14_400),
  next_refill_at: z.string().nullable().default(null),
  full_at: z.string().nullable().default(null),
  server_time: z.string(),
  quotes: costQuotesSchema.default(defaultCosts),
  conversion: conversionOf(z.number()).nullable().default(null),
  afarin: count.default(0),
  lots: z.array(walletLotSchema).default([]),
})
export type Wallet = z.infer<typeof walletSchema>

export const redeemResultSchema = z.object({
  amount: count,
  wallet: walletSchema,
  /** A handout that the code unlocked for good. */
  resource_id: z.string().nullable().default(null),
  resource_title: z.string().nullable().default(null),
})

const afarinEntrySchema = z.object({
  id: z.string(),
  kind: z.string(),
  rule: z.string().nullable().default(null),
  label: z.string(),
  /** Below 0 for what was spent. */
  amount: count,
  at: z.string(),
})
export type AfarinEntry = z.infer<typeof afarinEntrySchema>

const afarinWaySchema = z.object({
  rule: z.string(),
  kind: z.string(),
  title: z.string(),
  body: z.string(),
  amount: count,
  currency: z.enum(['afarin', 'velmor']).default('afarin'),
  done: z.boolean().default(false),
})
export type AfarinWay = z.infer<typeof afarinWaySchema>

export const afarinSummarySchema = z.object({
  balance: count.default(0),
  today_total: count.default(0),
  /** What counts towards the daily cap. */
  earned_today: count.default(0),
  /** 0 when no cap is shown. */
  daily_cap: count.default(0),
  streak_days: count.default(0),
  today: z.array(afarinEntrySchema).default([]),
  history: z.array(afarinEntrySchema).default([]),
  ways: z.array(afarinWaySchema).default([]),
  conversion: conversionOf(count),
})

export const afarinHistoryPageSchema = z.object({
  items: z.array(afarinEntrySchema).default([]),
  next_cursor: z.string().nullable().default(null),
})

export const economyConfigSchema = z.object({
  free: z.object({ cap: count, step: count, interval_seconds: count, start_full: z.boolean().default(true) }),
  costs: z.record(z.string(), count).default({}),
  conversion: z.object({ afarin_per_velmor: count, weekly_cap: count }),
  invite: z.object({
    inviter_velmor: count,
    invitee_velmor: count,
    /** Questions that the friend must ask, on so many different days. */
    activation_questions: count.default(0),
    activation_days: count.default(1),
  }),
  afarin_daily_cap: count,
  rewards: z.record(z.string(), count).default({}),
  ways: z.array(afarinWaySchema).default([]),
  settings: z.record(z.string(), z.unknown()).default({}),
})
export type EconomyConfig = z.infer<typeof economyConfigSchema>

const inviteStatsSchema = z.object({
  total: count.default(0),
  verified: count.default(0),
  pending: count.default(0),
  velmor_earned: count.default(0),
})

export const inviteInfoSchema = z.object({
  code: z.string(),
  link: z.string(),
  inviter_velmor: count,
  invitee_velmor: count,
  activation_questions: count.default(0),
  activation_days: count.default(1),
  stats: inviteStatsSchema,
})
export type InviteInfo = z.infer<typeof inviteInfoSchema>

export const inviteRedeemResultSchema = z.object({
  ok: z.boolean(),
  invitee_velmor: count.default(0),
  referrer_name: z.string().nullable().default(null),
  error: z.string().nullable().default(null),
})

const inviteNewsItemSchema = z.object({
  id: z.string(),
  friend_name: z.string(),
  velmor: count,
  at: z.string(),
})

export const inviteNewsSchema = z.object({ items: z.array(inviteNewsItemSchema) })
export type InviteNews = z.infer<typeof inviteNewsSchema>

const shopCatalogItemSchema = z.object({
  id: z.string(),
  kind: z.string().default('widget'),
  slot: z.string().nullish(),
  /** In afarin. */
  price: count.min(0),
  owned: z.boolean().default(false),
})
export type ShopCatalogItem = z.infer<typeof shopCatalogItemSchema>

export const shopCatalogSchema = z.object({
  /** The afarin balance. */
  balance: count.min(0).default(0),
  items: z.array(shopCatalogItemSchema).default([]),
})
export type ShopCatalog = z.infer<typeof shopCatalogSchema>

/** A server time in ms; one without a zone is UTC. */
export const parseServerTime = (text: string) => Date.parse(/z|[+-]\d{2}:?\d{2}$/i.test(text) ? text : `${text}Z`)
