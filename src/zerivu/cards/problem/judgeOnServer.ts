import { z } from 'zod'
import { apiFetch } from '@/core/api/apiFetch'
import type { TeachingCard } from '../teachingCards'

const replySchema = z.object({
  /** "right", "partial", or anything else for a wrong answer. */
  verdict: z.string(),
  feedback: z.string(),
  /** Names the error in a few words. */
  slip: z.string().nullish(),
})

/** Asks the server about an answer that the device can't judge. */
export async function judgeOnServer({ question, answer: key = '', steps, traps }: TeachingCard, answer: string) {
  const body = { question, key, steps, traps, answer }
  const options = { method: 'POST', body, timeoutMs: 45_000 }
  return replySchema.parse(await apiFetch('/api/v1/zerivu/check-answer', options))
}
