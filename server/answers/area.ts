import { z } from 'zod'
import { parseAnswerKey } from '@/zerivu/cards/checker/checkAnswer'
import { defineArea } from '../core/area'
import { readBody } from '../core/readBody'
import { Refusal } from '../core/refusal'
import { judgeAnswerByWords } from './judge'

const requestSchema = z.object({
  question: z.string(),
  /** The answer key, as the card holds it. */
  key: z.string().max(4000),
  steps: z.array(z.string()),
  traps: z.array(z.object({ answer: z.string().max(4000), why: z.string() })).max(50),
  answer: z.string().trim().min(1).max(4000),
})

/** Judges the answers to the tutor's problems that the device can't judge itself. */
export const answersArea = defineArea({
  name: 'answers',
  sections: [],
  routes: (routes, server) => {
    routes.post('/zerivu/check-answer', async c => {
      server.signedIn(c)
      const { key, answer, traps } = await readBody(c, requestSchema)
      const expected = parseAnswerKey(key)
      if (!expected) throw new Refusal(422, 'NO_ANSWER_KEY')
      return c.json(judgeAnswerByWords(expected, answer, traps))
    })
  },
})
