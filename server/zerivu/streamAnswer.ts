import { setTimeout as wait } from 'node:timers/promises'
import type { Context } from 'hono'
import { streamSSE } from 'hono/streaming'
import type { ChatStreamChunk } from '@/zerivu/chat/answerStream'
import type { AnswerScript } from './answerScripts'
import type { AnswerPart, TutorAnswer } from './answers/tutorAnswer'

export type SentChunk = ChatStreamChunk | string | { type: string }

/** Cuts an answer into the chunks of a stream. The text comes a few words at a time. */
export function chunksOf(answer: TutorAnswer, messageId: string, startedAt: number, cost: object): SentChunk[] {
  const { text, steps = [], before = [], after = [] } = answer
  const part = ({ kind, data }: AnswerPart) => ({ type: `data-${kind}` as const, data })
  const stepsUpTo = (current: number) => ({
    type: 'data-steps' as const,
    id: 'steps',
    data: {
      startedAt,
      done: current === steps.length,
      steps: steps.map((label, index) => ({
        id: `step-${index + 1}`,
        label,
        status: index < current ? 'done' : index === current ? 'active' : 'pending',
      })),
    },
  })
  const words = text.match(/\s*\S+(?:\s+\S+){0,2}/g) ?? []
  return [
    { type: 'start', messageId },
    ...(steps.length ? [...steps.keys(), steps.length].map(stepsUpTo) : []),
    ...before.map(part),
    ...(text
      ? [
          { type: 'text-start' as const, id: 'text' },
          ...words.map(delta => ({ type: 'text-delta' as const, id: 'text', delta })),
          { type: 'text-end' as const, id: 'text' },
        ]
      : []),
    ...after.map(part),
    { type: 'data-cost', data: cost },
    { type: 'finish' },
  ]
}

/** How many milliseconds pass after a chunk. A step takes longer than a few words, and a plan longer than a step. */
const paces: Partial<Record<string, number>> = { 'data-steps': 250, 'data-planWriting': 1500 }
const paceOf = (chunk: SentChunk) => (typeof chunk !== 'string' && paces[chunk.type]) || 25

export function streamAnswer(c: Context, chunks: readonly SentChunk[], script: AnswerScript = {}) {
  const { pace, cutAfter, silentAfter } = script
  // A proxy that collects the stream would give it out in one piece.
  c.header('X-Accel-Buffering', 'no')
  return streamSSE(c, async stream => {
    for (const [index, chunk] of (script.chunks ?? chunks).entries()) {
      if (stream.aborted) return
      if (index === cutAfter) return c.env.incoming.socket.destroy()
      if (index === silentAfter) return new Promise(resolve => stream.onAbort(resolve))
      await stream.writeSSE({ data: typeof chunk === 'string' ? chunk : JSON.stringify(chunk) })
      await wait(pace ?? paceOf(chunk))
    }
    await stream.writeSSE({ data: '[DONE]' })
  })
}
