import { z } from 'zod'

const baleDeliverySchema = z.enum(['sent', 'link_required', 'unavailable'])
/** Whether the code also came through the Bale messenger; `link_required`: the student has to open Bale first. */
export type BaleDelivery = z.infer<typeof baleDeliverySchema>

const loginUrlSchema = z.url().nullish()

export const loginFlowSchema = z.object({
  flow_id: z.string().min(20),
  next_step: z.enum(['password', 'otp']),
  otp_sent: z.boolean(),
  expires_at: z.string().min(1),
  bale_delivery: baleDeliverySchema.nullish(),
  bale_login_url: loginUrlSchema,
})
export type LoginFlow = z.infer<typeof loginFlowSchema>

export const otpRequestAnswerSchema = z.object({
  status: z.literal('accepted'),
  expires_at: z.string().min(1),
  otp_sent: z.boolean(),
  bale_delivery: baleDeliverySchema,
  bale_login_url: loginUrlSchema,
})
export type OtpRequestAnswer = z.infer<typeof otpRequestAnswerSchema>

/** A campaign or invite code as the server knows it; a silent campaign counts, but is never shown. */
export const campaignOfferSchema = z.object({
  kind: z.enum(['campaign', 'invite']).catch('campaign'),
  slug: z.string(),
  name: z.string(),
  sponsor: z.string().nullable(),
  velmor: z.number().int(),
  afarin: z.number().int(),
  silent: z.boolean().catch(false),
})
export type CampaignOffer = z.infer<typeof campaignOfferSchema>

export const studyRoomHereSchema = z.object({ here: z.number().min(0) })

export const passwordStatusSchema = z.object({ enabled: z.boolean(), changed_at: z.string().nullable() })
export type PasswordStatus = z.infer<typeof passwordStatusSchema>

export const reauthWindowSchema = z.object({ expires_at: z.string().min(1) })
