import { randomId } from '@/core/randomId'
import type { ChatDataKind } from './dataKinds'
import type { ChatMessageMetadata } from './questionContext'

// A conversation with the tutor is a list of messages, and a message is a list of parts. An answer brings its cards,
// sources and costs as data parts. Their data comes from outside and is kept as it came, so whoever reads a part parses it.

/** A part of a page that was cut out: top, left, bottom and right, in thousandths of the page. */
export interface CaptureRegion {
  filePage: number
  box: [top: number, left: number, bottom: number, right: number]
}

/** A picture that goes with a question. */
export interface ChatFilePart {
  type: 'file'
  mediaType: string
  filename: string
  /** A data URL. */
  url: string
  providerMetadata?: { velmor: { crop: CaptureRegion & { resourceId: string } } }
}

interface ChatTextPart {
  type: 'text'
  text: string
  /** Absent on the student's own messages. */
  state?: 'streaming' | 'done'
}

export interface ChatDataPart {
  type: `data-${ChatDataKind}`
  /** A later part of the same type and id replaces this one. */
  id?: string
  data: unknown
}

/** Parts that an answer may hold and that nothing draws, such as its reasoning. */
interface ChatOtherPart {
  type: 'reasoning' | 'source-url' | 'source-document' | 'reasoning-file' | 'custom' | 'step-start' | `tool-${string}`
  [field: string]: unknown
}

export type ChatPart = ChatTextPart | ChatFilePart | ChatDataPart | ChatOtherPart

export interface ChatMessage {
  id: string
  role: 'user' | 'assistant'
  parts: ChatPart[]
  metadata?: ChatMessageMetadata
}

/** Names a question on the server, which charges once for each name. */
export const newRequestId = randomId

const idLetters = '0123456789ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz'

export const newMessageId = () =>
  Array.from({ length: 16 }, () => idLetters[Math.floor(Math.random() * idLetters.length)]).join('')

const isText = (part: ChatPart): part is ChatTextPart => part.type === 'text'
const isFile = (part: ChatPart): part is ChatFilePart => part.type === 'file'

export const messageText = ({ parts }: ChatMessage) =>
  parts
    .filter(isText)
    .map(part => part.text)
    .join(' ')
    .trim()

export const photosOf = ({ parts }: ChatMessage) => parts.filter(isFile)

export const lastUserMessage = (messages: readonly ChatMessage[]) => messages.findLast(({ role }) => role === 'user')

/** Returns the data of the message's last part of this kind, or null. */
export function findDataPart(message: ChatMessage | undefined, kind: ChatDataKind): unknown {
  const part = message?.parts.findLast((one): one is ChatDataPart => one.type === `data-${kind}`)
  return part?.data ?? null
}

/** Turns the message's parts of one kind into parts of another (or the same) kind with new data. */
export function replaceDataPart(
  messages: readonly ChatMessage[],
  messageId: string,
  fromKind: ChatDataKind,
  toKind: ChatDataKind,
  data: unknown,
): ChatMessage[] {
  const replace = (part: ChatPart): ChatPart =>
    part.type === `data-${fromKind}` ? { type: `data-${toKind}`, data } : part
  return messages.map(message =>
    message.id === messageId ? { ...message, parts: message.parts.map(replace) } : message,
  )
}

/** The end of the conversation that goes to the server with a question. If it can, it begins with the student. */
export function windowMessages(messages: readonly ChatMessage[], limit = 20): ChatMessage[] {
  const recent = messages.slice(-limit)
  if (messages.length <= limit) return recent
  return recent.slice(
    Math.max(
      0,
      recent.findIndex(({ role }) => role === 'user'),
    ),
  )
}
