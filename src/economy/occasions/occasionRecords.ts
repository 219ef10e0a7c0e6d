import { z } from 'zod'

const occasionSchema = z.object({
  slug: z.string(),
  theme: z.string(),
  title: z.string(),
  subtitle: z.string(),
  /** The gift's name as it is used inside sentences. */
  gift_label: z.string(),
  min_velmor: z.number(),
  max_velmor: z.number(),
  /** From this instant on the occasion is shown, although its gift can't be opened before `starts_at`. */
  announce_at: z.string().nullable().default(null),
  starts_at: z.string(),
  ends_at: z.string(),
  server_time: z.string(),
})
export type Occasion = z.infer<typeof occasionSchema>

export const occasionMeSchema = z.object({
  occasion: occasionSchema.nullable(),
  /** The amount that this account has received, or null if it hasn't opened the gift. */
  claimed: z.number().nullable().default(null),
})
export type OccasionMe = z.infer<typeof occasionMeSchema>

export const occasionClaimResultSchema = z.object({
  slug: z.string(),
  amount: z.number(),
  gift_label: z.string(),
  /** False if the account had the gift already. `amount` is then what it received that time. */
  new: z.boolean(),
})
export type OccasionClaimResult = z.infer<typeof occasionClaimResultSchema>

/** A guest's draw. Handing the token back with the claim gets the account this amount. */
export const guestGiftSchema = z.object({ amount: z.number(), token: z.string() })
export type GuestGift = z.infer<typeof guestGiftSchema>
