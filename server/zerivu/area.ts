import { randomUUID } from 'node:crypto'
import { z } from 'zod'
import type { StudyContext } from '@/zerivu/entry/studyContext'
import { defineArea } from '../core/area'
import { velmorOf } from '../core/ledger'
import { readBody } from '../core/readBody'
import { Refusal } from '../core/refusal'
import type { ApiServer } from '../core/server'
import type { Account } from '../core/state'
import { walletOf } from '../economy/wallet'
import { catalog } from '../library/catalog'
import { scriptControl } from './answerScripts'
import { writeAnswer } from './answers/writeAnswer'
import { type ChatRequest, chatRequestSchema, priceOf, questionIn } from './chatRequest'
import { reasonControl } from './reasons'
import type { KeptAnswer } from './state'
import { chunksOf, type SentChunk, streamAnswer } from './streamAnswer'
import { teachers } from './teachers'
import { tellsMore } from './tellsMore'

const changeSchema = z.object({ book_id: z.number().int().nullable(), tone: z.string().min(1) }).partial()
const voteSchema = z.object({ vote: z.enum(['up', 'down']).nullable() })

const mostKept = 50

const contextOf = ({ zerivu: { book_id, tone } }: Account): StudyContext => ({ book_id, tone, teachers })

export const zerivuArea = defineArea({
  name: 'zerivu',
  sections: [],
  seed: () => ({ scripts: [] }),
  newAccount: () => ({ book_id: null, tone: 'konkur_coach', answers: [] }),
  control: (routes, server) => {
    scriptControl(routes, server)
    reasonControl(routes, server)
  },
  routes: (routes, server) => {
    routes.get('/me/study-context', c => c.json(contextOf(server.signedIn(c))))
    routes.patch('/me/study-context', async c => {
      const student = server.signedIn(c)
      const change = await readBody(c, changeSchema)
      const isKnown = typeof change.book_id !== 'number' || catalog.some(book => book.id === change.book_id)
      if (!isKnown) throw new Refusal(404, 'NOT_FOUND')
      if (change.tone && !teachers.some(({ id }) => id === change.tone)) throw new Refusal(422, 'UNKNOWN_TEACHER')
      Object.assign(student.zerivu, change)
      return c.json(contextOf(student))
    })

    routes.post('/chat', async c => {
      const student = server.signedIn(c)
      const request = await readBody(c, chatRequestSchema)
      const chunks = answerRequest(server, student, request)
      return streamAnswer(c, chunks, server.state.zerivu.scripts.shift())
    })

    routes.post('/chat/:id/feedback', async c => {
      const { answers } = server.signedIn(c).zerivu
      const { vote } = await readBody(c, voteSchema)
      const answer = answers.find(({ messageId }) => messageId === c.req.param('id'))
      if (!answer) throw new Refusal(404, 'NOT_FOUND')
      answer.vote = vote
      return c.body(null, 204)
    })
  },
})

/**
 * Answers a question and charges for it. The whole answer is kept before its first word is sent. If the student loses it
 * on the way, the same request id brings it again without a charge.
 */
function answerRequest(server: ApiServer, student: Account, request: ChatRequest): SentChunk[] {
  const { requestId, speed, action, context } = request
  const { answers } = student.zerivu
  const now = server.clock.now()
  // What costs nothing, such as an offer, is neither fast nor deep. With a speed the app would offer to ask it deeper.
  const told = ({ answer, messageId, charged }: KeptAnswer, replay: boolean) =>
    chunksOf(answer, messageId, now, { charged, speed: answer.free ? undefined : speed, replay })

  const earlier = answers.find(answer => answer.requestId === requestId)
  if (earlier) return told(earlier, true)

  const cost = priceOf(request)
  const canPay = velmorOf(server.ledger.settle(student)) >= cost.price
  // Whether an answer costs something is known when it is written. A quiz always does, and would begin at once.
  if (action === 'quiz' && !canPay) return refuseForVelmor(server, student, request, cost.price)
  const answer = writeAnswer(server, student, request)
  const isPaid = !answer.free && tellsMore(answer, answers, context)
  if (isPaid && !canPay) return refuseForVelmor(server, student, request, cost.price)
  // Every question about a lesson counts for the day's flame, also if its answer costs nothing.
  const isStudy = isPaid || (!answer.unsure && answer.before?.some(({ kind }) => kind === 'sources'))
  const price = isPaid ? cost.price : 0
  const charged = isStudy ? (server.ledger.charge(student, { ...cost, price }, requestId)?.amount ?? 0) : 0
  const from = { page: context.page, resourceId: context.resourceId }
  const kept: KeptAnswer = { requestId, messageId: `msg-${randomUUID()}`, charged, answer, from, vote: null }
  student.zerivu.answers = [...answers, kept].slice(-mostKept)
  return told(kept, false)
}

function refuseForVelmor(server: ApiServer, student: Account, request: ChatRequest, needed: number): SentChunk[] {
  const { next_refill_at, free_cap, refill_step } = walletOf(server, student)
  const wallet = { nextRefillAt: next_refill_at, freeCap: free_cap, refillStep: refill_step }
  return [
    { type: 'start', messageId: `msg-${randomUUID()}` },
    { type: 'data-velmor-out', data: { needed, wallet, question: questionIn(request) } },
    { type: 'finish' },
  ]
}
