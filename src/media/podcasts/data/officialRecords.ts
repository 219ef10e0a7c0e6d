import { z } from 'zod'
import { lenientCount, lenientFlag, lenientText, lenientTextOrNull } from '@/core/records/lenientFields'
import { validItems } from '@/core/records/validItems'

/** A ready-made podcast that the student gets free or for velmor, and keeps. */
const officialPodcastSchema = z.object({
  id: z.string(),
  title: lenientText,
  description: lenientTextOrNull,
  grade_label: lenientTextOrNull,
  duration_seconds: lenientCount,
  bytes: lenientCount,
  price_velmor: lenientCount,
  owned: lenientFlag,
  url: lenientTextOrNull,
  /** The piece that can be heard before it is the student's. */
  preview_url: lenientTextOrNull,
  cover_url: lenientTextOrNull,
  is_new: lenientFlag,
})
export type OfficialPodcast = z.infer<typeof officialPodcastSchema>

export const officialListSchema = z.object({
  podcasts: z
    .array(z.unknown())
    .default([])
    .transform(items => validItems(officialPodcastSchema, items)),
  /** When the links of the list end. */
  expires_at: lenientTextOrNull,
})
export type OfficialPodcastList = z.infer<typeof officialListSchema>

export const officialBuySchema = z.object({
  status: z.enum(['unlocked', 'velmor_out']),
  spent: lenientCount,
  needed: lenientCount,
  wallet: z
    .looseObject({ available: z.number().int().catch(0) })
    .nullable()
    .catch(null),
  podcast: officialPodcastSchema.nullable().catch(null),
})
export type OfficialBuyResult = z.infer<typeof officialBuySchema>

export type OfficialPrice = { kind: 'owned' } | { kind: 'free' } | { kind: 'price'; amount: number }

export function officialPriceOf({ owned, price_velmor }: OfficialPodcast): OfficialPrice {
  if (owned) return { kind: 'owned' }
  return price_velmor === 0 ? { kind: 'free' } : { kind: 'price', amount: price_velmor }
}
