import { expect, test } from 'vitest'
import { applyChunk, type ChatStreamChunk, newAnswer, readChunks } from './answerStream'

const build = (chunks: ChatStreamChunk[]) => chunks.reduce(applyChunk, newAnswer()).message

test('chunks are read however the network cuts them', async () => {
  const text = 'event: x\ndata: {"type":"text-delta",\ndata: "id":"t","delta":"بار"}\n\n: ping\n\ndata: [DONE]\n\n'
  const bytes = new TextEncoder().encode(text)
  const body = new ReadableStream<Uint8Array>({
    start(stream) {
      for (const byte of bytes) stream.enqueue(Uint8Array.of(byte))
      stream.close()
    },
  })
  const chunks: ChatStreamChunk[] = []
  for await (const chunk of readChunks(body)) chunks.push(chunk)
  expect(chunks).toEqual([{ type: 'text-delta', id: 't', delta: 'بار' }])
})

test('an answer is put together from its chunks', () => {
  const message = build([
    { type: 'start', messageId: 'msg-1', messageMetadata: { a: { b: 1, c: [1, 2] } } },
    { type: 'start-step' },
    { type: 'data-steps', id: 's', data: 1 },
    { type: 'reasoning-start', id: '1' },
    { type: 'text-start', id: '1' },
    { type: 'data-steps', id: 's', data: 2 },
    { type: 'data-status', data: 'gone', transient: true },
    { type: 'text-delta', id: '1', delta: 'الف' },
    { type: 'reasoning-delta', id: '1', delta: 'فکر' },
    { type: 'text-end', id: '1' },
    { type: 'text-start', id: '1' },
    { type: 'text-delta', id: '1', delta: 'ب' },
    { type: 'data-steps', id: 's', data: 3 },
    { type: 'data-steps', data: 4 },
    { type: 'finish-step' },
    { type: 'tool-input-start', toolCallId: 'x' },
    { type: 'finish', messageMetadata: { a: { c: [3] } } },
  ])
  expect(message).toEqual({
    id: 'msg-1',
    role: 'assistant',
    metadata: { a: { b: 1, c: [3] } },
    parts: [
      { type: 'step-start' },
      { type: 'data-steps', id: 's', data: 3 },
      { type: 'reasoning', text: 'فکر', state: 'done' },
      { type: 'text', text: 'الف', state: 'done' },
      { type: 'text', text: 'ب', state: 'done' },
      { type: 'data-steps', data: 4 },
    ],
  })
})
