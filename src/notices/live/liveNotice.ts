import { z } from 'zod'

export const liveNoticeSchema = z.object({
  /** One of duel_invite, duel_turn, duel_result and cheer. A newer server may send other kinds. */
  kind: z.string(),
  title: z.string(),
  body: z.string(),
  /** A route of the app, a web address, or empty. */
  url: z.string(),
  /** A notice replaces the toast of an earlier one with the same tag. */
  tag: z.string().nullable(),
})
/** A notice about another student's action, such as a move in a duel or a cheer. */
export type LiveNotice = z.infer<typeof liveNoticeSchema>

export const liveNoticeBatchSchema = z.object({
  /** The cursor to send with the next request. */
  after: z.number(),
  notices: z.array(liveNoticeSchema),
})
