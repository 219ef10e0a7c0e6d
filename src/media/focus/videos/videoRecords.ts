import { z } from 'zod'

const count = z.number().int().min(0).default(0)
const link = z.string().nullable().default(null)

export const focusVideoSchema = z.object({
  id: z.string(),
  title: z.string(),
  duration_seconds: z.number().min(0).default(0),
  width: count,
  height: count,
  /** 0 while it is unknown. */
  bytes: count,
  content_type: z.string().default('video/mp4'),
  /** Null while the student has not unlocked the video. */
  url: link,
  preview_url: link,
  poster_url: link,
  price_afarin: count,
  owned: z.boolean().default(false),
})
export type FocusVideo = z.infer<typeof focusVideoSchema>

export const focusVideoListSchema = z.object({
  videos: z.array(focusVideoSchema).default([]),
  /** When the links in the list end. */
  expires_at: z.string(),
  /** What a full focus round earns. */
  afarin_per_round: count,
})
export type FocusVideoList = z.infer<typeof focusVideoListSchema>

export const unlockReplySchema = focusVideoListSchema.extend({ balance: z.number().int().min(0) })

export const isFocusVideoLocked = ({ url }: FocusVideo) => url === null
