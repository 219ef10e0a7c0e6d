import { z } from 'zod'
import { count, counted, off, text, textOrEmpty, textOrNull } from '@/core/records/fields'

export const focusMoods = ['lofi', 'piano', 'rain', 'nature', 'cafe', 'ambient'] as const
export type FocusMood = (typeof focusMoods)[number]

const trackFields = {
  id: text,
  title: text,
  artist: textOrEmpty,
  mood: z.enum(focusMoods).catch('lofi'),
  duration_seconds: counted,
  bytes: counted,
  cover_url: textOrNull,
  favorite: off,
  price_afarin: counted,
  owned: off,
  is_new: off,
  added_at: textOrNull,
  /** How many students have played the track. */
  listeners: counted,
  likes: counted,
  /** When this student last played it. */
  played_at: textOrNull,
}

/** A track as the server sends it. */
const sentTrackSchema = z.object({ ...trackFields, url: textOrNull, preview_url: textOrNull })

/** A track that the student may play. */
export const focusTrackSchema = z.object({ ...trackFields, url: text.min(1) })
export type FocusTrack = z.infer<typeof focusTrackSchema>

/** A track that costs afarin first. It has no `url`, which is how the screens tell it from a playable one. */
export type LockedFocusTrack = Omit<z.infer<typeof sentTrackSchema>, 'url'>

export const trackListSchema = z
  .object({ tracks: z.array(sentTrackSchema).default([]), expires_at: text, afarin_per_round: counted })
  .transform(({ tracks, ...list }) => ({
    ...list,
    tracks: tracks.flatMap(({ url, preview_url, ...track }): FocusTrack[] => (url ? [{ ...track, url }] : [])),
    locked: tracks.flatMap(({ url, ...track }): LockedFocusTrack[] => (url ? [] : [track])),
  }))
export type FocusTrackList = z.infer<typeof trackListSchema>

export const unlockReplySchema = z.object({ balance: count })
