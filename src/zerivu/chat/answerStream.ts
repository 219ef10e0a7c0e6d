import { EventSourceParserStream } from 'eventsource-parser/stream'
import { z } from 'zod'
import { isRecord } from '@/core/api/readBody'
import { type ChatMessage, type ChatPart, newMessageId } from './messages'
import type { ChatMessageMetadata } from './questionContext'

// An answer comes as a stream of server-sent events. Each holds one JSON chunk, which adds to the message.

const metadataSchema = z.record(z.string(), z.unknown())
const textFields = { id: z.string() }

const knownChunk = z.discriminatedUnion('type', [
  z.object({ type: z.literal(['text-start', 'reasoning-start', 'text-end', 'reasoning-end']), ...textFields }),
  z.object({ type: z.literal(['text-delta', 'reasoning-delta']), ...textFields, delta: z.string() }),
  z.object({
    type: z.literal('start'),
    messageId: z.string().optional(),
    messageMetadata: metadataSchema.optional(),
  }),
  z.object({ type: z.literal('finish'), messageMetadata: metadataSchema.optional() }),
  z.object({ type: z.literal('message-metadata'), messageMetadata: metadataSchema }),
  z.object({ type: z.literal(['start-step', 'finish-step', 'abort']) }),
  z.object({ type: z.literal('error'), errorText: z.string() }),
  z.object({
    type: z.literal('source-url'),
    sourceId: z.string(),
    url: z.string(),
    title: z.string().optional(),
  }),
  z.object({
    type: z.literal('source-document'),
    sourceId: z.string(),
    mediaType: z.string(),
    title: z.string(),
    filename: z.string().optional(),
  }),
  z.object({ type: z.literal(['file', 'reasoning-file']), url: z.string(), mediaType: z.string() }),
  z.looseObject({ type: z.literal('custom'), kind: z.string() }),
  z.looseObject({
    type: z.literal([
      'tool-input-start',
      'tool-input-delta',
      'tool-input-available',
      'tool-input-error',
      'tool-approval-request',
      'tool-approval-response',
      'tool-output-available',
      'tool-output-error',
      'tool-output-denied',
    ]),
    toolCallId: z.string(),
  }),
])

/** Zod's own template literals would weigh on the first screen, which shares its code. */
const dataType = z.string().startsWith('data-').min(6) as z.ZodType<string> as z.ZodType<`data-${string}`>

const dataChunk = z.object({
  type: dataType,
  id: z.string().optional(),
  data: z.unknown(),
  transient: z.boolean().optional(),
})

const chunkSchema = knownChunk.or(dataChunk)
export type ChatStreamChunk = z.output<typeof chunkSchema>
export type ChatDataChunk = z.output<typeof dataChunk>

export const isDataChunk = (chunk: ChatStreamChunk): chunk is ChatDataChunk => chunk.type.startsWith('data-')

/** Yields the chunks of an answer as they arrive. Fails if one has an unknown shape. */
export async function* readChunks(body: ReadableStream<Uint8Array>): AsyncGenerator<ChatStreamChunk> {
  const events = body
    .pipeThrough(new TextDecoderStream() as ReadableWritablePair<string, Uint8Array>)
    .pipeThrough(new EventSourceParserStream())
    .getReader()
  while (true) {
    const { done, value } = await events.read()
    if (done) return
    if (value.data !== '[DONE]') yield chunkSchema.parse(JSON.parse(value.data))
  }
}

/** An answer that is being written. */
export interface AnswerDraft {
  message: ChatMessage
  /** The position of each open text in the message's parts. */
  open: Readonly<Record<string, number>>
}

export const newAnswer = (): AnswerDraft => ({
  message: { id: newMessageId(), role: 'assistant', parts: [] },
  open: {},
})

/** Returns the answer with the chunk added to it. Throws for an error that the server reports, and for a stray text. */
export function applyChunk(draft: AnswerDraft, chunk: ChatStreamChunk): AnswerDraft {
  const { message, open } = draft
  const { parts } = message
  const withParts = (next: ChatPart[]) => ({ ...message, parts: next })
  const add = (part: ChatPart) => ({ message: withParts([...parts, part]), open })

  if (isDataChunk(chunk)) {
    if (chunk.transient) return draft
    const { type, id, data } = chunk
    const part = { type, ...(id !== undefined && { id }), data } as ChatPart
    const earlier = id === undefined ? -1 : parts.findIndex(one => one.type === type && one.id === id)
    return earlier < 0 ? add(part) : { message: withParts(parts.with(earlier, part)), open }
  }

  switch (chunk.type) {
    case 'start':
      return { message: withMetadata({ ...message, id: chunk.messageId ?? message.id }, chunk.messageMetadata), open }
    case 'message-metadata':
      return { message: withMetadata(message, chunk.messageMetadata), open }
    case 'text-start':
    case 'reasoning-start': {
      const type = kindOf(chunk.type)
      return {
        message: withParts([...parts, { type, text: '', state: 'streaming' }]),
        open: { ...open, [`${type} ${chunk.id}`]: parts.length },
      }
    }
    case 'text-delta':
    case 'reasoning-delta':
    case 'text-end':
    case 'reasoning-end': {
      const key = `${kindOf(chunk.type)} ${chunk.id}`
      const index = open[key]
      if (index === undefined) throw new Error(`There is no open ${key}`)
      const part = parts[index]!
      if ('delta' in chunk) {
        const text = `${'text' in part ? part.text : ''}${chunk.delta}`
        return { message: withParts(parts.with(index, { ...part, text } as ChatPart)), open }
      }
      const { [key]: _closed, ...others } = open
      return { message: withParts(parts.with(index, { ...part, state: 'done' } as ChatPart)), open: others }
    }
    case 'finish-step':
    case 'finish': {
      const closed = new Set(Object.values(open))
      const next = parts.map((part, index) => (closed.has(index) ? ({ ...part, state: 'done' } as ChatPart) : part))
      const metadata = chunk.type === 'finish' ? chunk.messageMetadata : undefined
      return { message: withMetadata(withParts(next), metadata), open: {} }
    }
    case 'start-step':
      return add({ type: 'step-start' })
    case 'error':
      throw new Error(chunk.errorText)
    case 'source-url':
    case 'source-document':
    case 'file':
    case 'reasoning-file':
    case 'custom':
      return add(chunk as ChatPart)
    // The tutor calls no tools that the student would see.
    default:
      return draft
  }
}

const kindOf = (type: string) => (type.startsWith('text-') ? 'text' : 'reasoning')

const withMetadata = (message: ChatMessage, more: Record<string, unknown> | undefined): ChatMessage =>
  more ? { ...message, metadata: merge(message.metadata ?? {}, more) as ChatMessageMetadata } : message

/** Nested records are merged, and any other value is replaced. */
const merge = (old: Record<string, unknown>, more: Record<string, unknown>): Record<string, unknown> => ({
  ...old,
  ...Object.fromEntries(
    Object.entries(more).map(([key, value]) => {
      const before = Object.hasOwn(old, key) ? old[key] : undefined
      return [key, isRecord(before) && isRecord(value) ? merge(before, value) : value]
    }),
  ),
})
