import { z } from 'zod'

const amount = z.number().int().min(0).catch(0)
const text = z.string().nullable().catch(null)

/** A ready-made podcast that the student gets free or for velmor, and keeps. */
const officialPodcastSchema = z.object({
  id: z.string(),
  title: z.string().catch(''),
  description: text,
  grade_label: text,
  duration_seconds: amount,
  bytes: amount,
  price_velmor: amount,
  owned: z.boolean().catch(false),
  url: text,
  /** The piece that can be heard before it is the student's. */
  preview_url: text,
  cover_url: text,
  is_new: z.boolean().catch(false),
})
export type OfficialPodcast = z.infer<typeof officialPodcastSchema>

export const officialListSchema = z.object({
  podcasts: z
    .array(z.unknown())
    .default([])
    .transform(items => items.flatMap(item => officialPodcastSchema.safeParse(item).data ?? [])),
  /** When the links of the list end. */
  expires_at: text,
})
export type OfficialPodcastList = z.infer<typeof officialListSchema>

export const officialBuySchema = z.object({
  status: z.enum(['unlocked', 'velmor_out']),
  spent: amount,
  needed: amount,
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
