import { z } from 'zod'
import {
  lenientFlag,
  lenientNumber,
  lenientNumberOrNull,
  lenientOptionalText,
  lenientTextOrNull,
} from '@/core/records/lenientFields'
import { type ChatMessage, findDataPart } from '../chat/messages'

const stepsSchema = z.object({
  title: lenientOptionalText,
  steps: z.array(z.object({ id: z.coerce.string(), label: z.string(), status: z.string().catch('pending') })).catch([]),
  done: lenientFlag,
  startedAt: z.number().catch(() => Date.now()),
})
/** What the tutor does before it answers. */
export type AnswerSteps = z.infer<typeof stepsSchema>

const costSchema = z.object({
  charged: lenientNumberOrNull,
  speed: z.enum(['fast', 'deep']).nullable().catch(null),
})

const errorSchema = z.object({
  message: z.unknown(),
  reason: lenientTextOrNull,
  charged: lenientNumber,
})

export const stepsOf = (message: ChatMessage) => stepsSchema.safeParse(findDataPart(message, 'steps')).data ?? null
export const costOf = (message: ChatMessage) => costSchema.safeParse(findDataPart(message, 'cost')).data ?? null
export const errorOf = (message: ChatMessage) => errorSchema.safeParse(findDataPart(message, 'error')).data ?? null
