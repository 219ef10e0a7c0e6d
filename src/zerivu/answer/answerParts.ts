import { z } from 'zod'
import { type ChatMessage, findDataPart } from '../chat/messages'

const stepsSchema = z.object({
  title: z.string().optional().catch(undefined),
  steps: z.array(z.object({ id: z.coerce.string(), label: z.string(), status: z.string().catch('pending') })).catch([]),
  done: z.boolean().catch(false),
  startedAt: z.number().catch(() => Date.now()),
})
/** What the tutor does before it answers. */
export type AnswerSteps = z.infer<typeof stepsSchema>

const costSchema = z.object({
  charged: z.number().nullable().catch(null),
  speed: z.enum(['fast', 'deep']).nullable().catch(null),
})

const errorSchema = z.object({
  message: z.unknown(),
  reason: z.string().nullable().catch(null),
  charged: z.number().catch(0),
})

export const stepsOf = (message: ChatMessage) => stepsSchema.safeParse(findDataPart(message, 'steps')).data ?? null
export const costOf = (message: ChatMessage) => costSchema.safeParse(findDataPart(message, 'cost')).data ?? null
export const errorOf = (message: ChatMessage) => errorSchema.safeParse(findDataPart(message, 'error')).data ?? null
