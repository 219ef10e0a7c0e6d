import { z } from 'zod'
import {
  lenientFlag,
  lenientItems,
  lenientNumber,
  lenientOptionalText,
  lenientText,
} from '@/core/records/lenientFields'

const trapSchema = z.object({ answer: z.string(), why: z.string() })

const attemptSchema = z.object({
  /** As the field gave it: plain text, or LaTeX between dollars. */
  answer: z.string(),
  /** The device's verdict or the server's, which may also be "partial". */
  verdict: z.string(),
  /** What the server's judge said. The device's own feedback is computed anew each time. */
  feedback: lenientOptionalText,
  judge: z.literal('ai').optional().catch(undefined),
})
export type CardAttempt = z.infer<typeof attemptSchema>

const stateSchema = z.object({
  /** Oldest first. */
  attempts: lenientItems(attemptSchema),
  /** How many hints are open. */
  hints: lenientNumber,
  /** The worked solution is open. */
  solution: lenientFlag,
  /** The student's own mark for a problem without an answer key. */
  selfMarked: z.enum(['right', 'wrong']).optional().catch(undefined),
  /** How many steps of a solution are revealed. */
  shown: z.number().catch(1),
})
/** The student's progress. It is saved with the message that the card belongs to. */
export type CardState = z.infer<typeof stateSchema>

const cardSchema = z.object({
  id: z.string(),
  /** "problem", or a worked solution. */
  kind: z.string().catch('steps'),
  question: lenientText,
  /** The answer key. Alternatives are separated by "|". */
  answer: lenientOptionalText,
  steps: lenientItems(z.string()),
  hints: lenientItems(z.string()),
  traps: lenientItems(trapSchema),
  /** The main idea of a worked solution. */
  idea: lenientOptionalText,
  state: stateSchema.catch(stateSchema.parse({})),
})
export type TeachingCard = z.infer<typeof cardSchema>

/** Looks a card up in the cards that came with an answer. */
export function findTeachingCard(cards: unknown, id: string): TeachingCard | null {
  const items = (cards as { items?: unknown } | null)?.items
  const item = Array.isArray(items) ? items.find(entry => entry?.id === id) : null
  return cardSchema.safeParse(item).data ?? null
}

export const anotherLikeThisPrompt = ({ question, idea }: TeachingCard) =>
  `یه مسئلهٔ دیگه مثل این بده تا خودم حل کنم:\n${question || idea || ''}`
