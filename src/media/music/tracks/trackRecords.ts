import { z } from 'zod'

export const focusMoods = ['lofi', 'piano', 'rain', 'nature', 'cafe', 'ambient'] as const
export type FocusMood = (typeof focusMoods)[number]

const count = z.number().int().min(0).default(0)
const optionalText = z.string().nullable().default(null)

const trackFields = {
  id: z.string(),
  title: z.string(),
  artist: z.string().default(''),
  mood: z.enum(focusMoods).catch('lofi'),
  duration_seconds: count,
  bytes: count,
  cover_url: optionalText,
  favorite: z.boolean().default(false),
  price_afarin: count,
  owned: z.boolean().default(false),
  is_new: z.boolean().default(false),
  added_at: optionalText,
  /** How many students have played the track. */
  listeners: count,
  likes: count,
  /** When this student last played it. */
  played_at: optionalText,
}

/** A track as the server sends it. */
const sentTrackSchema = z.object({ ...trackFields, url: optionalText, preview_url: optionalText })

/** A track that the student may play. */
export const focusTrackSchema = z.object({ ...trackFields, url: z.string().min(1) })
export type FocusTrack = z.infer<typeof focusTrackSchema>

/** A track that costs afarin first. It has no `url`, which is how the screens tell it from a playable one. */
export type LockedFocusTrack = Omit<z.infer<typeof sentTrackSchema>, 'url'>

export const trackListSchema = z
  .object({ tracks: z.array(sentTrackSchema).default([]), expires_at: z.string(), afarin_per_round: count })
  .transform(({ tracks, ...list }) => ({
    ...list,
    tracks: tracks.flatMap(({ url, preview_url, ...track }): FocusTrack[] => (url ? [{ ...track, url }] : [])),
    locked: tracks.flatMap(({ url, ...track }): LockedFocusTrack[] => (url ? [] : [track])),
  }))
export type FocusTrackList = z.infer<typeof trackListSchema>

export const unlockReplySchema = z.object({ balance: z.number().int().min(0) })
