import { z } from 'zod'

export const rewardItemSchema = z.object({
  rule: z.string(),
  kind: z.string(),
  amount: z.number().int(),
  label: z.string(),
  capped: z.boolean().default(false),
  currency: z.enum(['afarin', 'velmor']).catch('afarin'),
})
export type RewardItem = z.infer<typeof rewardItemSchema>

export const userSchema = z.object({
  id: z.string().min(1),
  mobile: z.string().nullable(),
  first_name: z.string().nullable(),
  last_name: z.string().nullable(),
  education_stage: z.enum(['school', 'konkur']).nullable(),
  grade_level_id: z.number().int().nullable(),
  grade_id: z.number().int().nullable(),
  major_id: z.number().int().nullable(),
  gender: z.enum(['boy', 'girl']).nullable().catch(null),
  profile_steps: z.array(z.object({ key: z.string(), label: z.string(), done: z.boolean() })).default([]),
  rewards: z.array(rewardItemSchema).default([]),
})
export type User = z.infer<typeof userSchema>

const signupGiftSchema = z.object({
  name: z.string(),
  sponsor: z.string().nullable(),
  velmor: z.number().int(),
  afarin: z.number().int(),
})
export type SignupGift = z.infer<typeof signupGiftSchema>

export const sessionSchema = z.object({
  user: userSchema,
  onboarding_required: z.boolean(),
  password_enabled: z.boolean(),
  access_token: z.string().nullish(),
  refresh_token: z.string().nullish(),
  token_type: z.literal('Bearer').nullish(),
  access_expires_at: z.string().nullish(),
  refresh_expires_at: z.string().nullish(),
  csrf_token: z.string().nullish(),
  signup_gift: signupGiftSchema.nullish().catch(null),
})

/** The response of sign-in, of the session check and of the account calls. */
export type Session = z.infer<typeof sessionSchema> & {
  /** This is set when the server was unreachable and the session was built from the device's snapshot. */
  offline?: true
}
