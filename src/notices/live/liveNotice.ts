import { z } from 'zod'

export const liveNoticeSchema = z.object({
  /** duel_invite, duel_turn, duel_result, cheer, or what a later server knows. */
  kind: z.string(),
  title: z.string(),
  body: z.string(),
  /** A route of the app, a web address, or empty. */
  url: z.string(),
  /** A notice replaces the toast of an earlier one with the same tag. */
  tag: z.string().nullable(),
})
/** News of play between students. */
export type LiveNotice = z.infer<typeof liveNoticeSchema>

export const liveNoticeBatchSchema = z.object({
  /** What the next request hands back. */
  after: z.number(),
  notices: z.array(liveNoticeSchema),
})
