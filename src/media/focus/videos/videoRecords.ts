import { z } from 'zod'
import { count, counted, off, text, textOrNull } from '@/core/records/fields'

export const focusVideoSchema = z.object({
  id: text,
  title: text,
  duration_seconds: z.number().min(0).default(0),
  width: counted,
  height: counted,
  /** 0 while it is unknown. */
  bytes: counted,
  content_type: text.default('video/mp4'),
  /** Null while the student has not unlocked the video. */
  url: textOrNull,
  preview_url: textOrNull,
  poster_url: textOrNull,
  price_afarin: counted,
  owned: off,
})
export type FocusVideo = z.infer<typeof focusVideoSchema>

export const focusVideoListSchema = z.object({
  videos: z.array(focusVideoSchema).default([]),
  /** When the links in the list end. */
  expires_at: text,
  /** What a full focus round earns. */
  afarin_per_round: counted,
})
export type FocusVideoList = z.infer<typeof focusVideoListSchema>

export const unlockReplySchema = focusVideoListSchema.extend({ balance: count })

export const isFocusVideoLocked = ({ url }: FocusVideo) => url === null
