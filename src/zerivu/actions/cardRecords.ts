import { z } from 'zod'
import { lenientNumber } from '@/core/records/lenientFields'
import { questionScopeSchema } from '../chat/questionContext'

// The parts of an answer that ask something of the student. They come from outside and are parsed where they are drawn.

export const velmorOutSchema = z.object({
  /** What the question costs, in velmor. */
  needed: z.number(),
  wallet: z
    .object({
      nextRefillAt: z.string().nullish(),
      freeCap: lenientNumber,
      refillStep: lenientNumber,
    })
    .catch({ nextRefillAt: null, freeCap: 0, refillStep: 0 }),
})
export type VelmorOut = z.infer<typeof velmorOutSchema>

const optionSchema = z.object({
  /** Also the reply that is sent. */
  label: z.string(),
  scope: questionScopeSchema.nullish().catch(null),
})
export type ClarifyOption = z.infer<typeof optionSchema>

/** Asks which of several things the student meant. */
export const clarifySchema = z.object({ question: z.string(), options: z.array(optionSchema) })
export type Clarify = z.infer<typeof clarifySchema>

/** Asks which of a photo's questions to answer. */
export const photoPickSchema = z.object({
  question: z.string(),
  items: z.array(z.object({ id: z.coerce.string(), text: z.string() })),
  /** The price of the first question, in velmor. */
  base: z.number(),
  /** The price of each further question. */
  per: z.number(),
})
export type PhotoPick = z.infer<typeof photoPickSchema>
