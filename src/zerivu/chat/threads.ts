import { z } from 'zod'
import { readStored, readText, removeStored, writeText } from '@/core/storage/localStore'
import { sum } from '@/core/sum'
import { type ChatMessage, messageText, photosOf } from './messages'
import { newestFirst, readThreadEntries, threadsChangedEvent, threadsStorageKey } from './recentThreads'
import type { TutorMode } from './tutorTables'

// The conversations with the tutor are kept on the device only. All windows of the app share them, so a window never
// writes back its whole list. It reads what is stored, changes the one conversation that is its own, and saves that.

export interface ChatThread {
  id: string
  title: string
  updatedAt: number
  messages: ChatMessage[]
  /** The book's label, or "مشاور" for a conversation with the counsellor. */
  book?: string
  /** What the last question was about. */
  scope?: string
  /** A thread without a mode is a lesson. */
  mode?: TutorMode
}

/** An older version kept the messages of its only conversation here. */
const oldKey = 'study-ai-chat:v2'
const mostThreads = 30
/**
 * Browsers give localStorage some five million characters, and refuse every write once they are used up. So much of them
 * is for conversations. The rest stays free for what has no other place, such as the pages that were read.
 */
const mostCharacters = 3_000_000
const longestTitle = 60

const listSchema = z.array(z.unknown())
const messageSchema = z.looseObject({
  id: z.string(),
  role: z.enum(['user', 'assistant']),
  parts: z.array(z.looseObject({ type: z.string() })),
})
const readMessages = (messages: unknown[]) =>
  messages.filter((message): message is ChatMessage => messageSchema.safeParse(message).success)

/**
 * What is stored, as it was last read or saved here. A long history takes a second to parse, so that is only done again
 * after another window has changed it.
 */
let known: { text: string; threads: ChatThread[] } = { text: '', threads: [] }
/** The JSON of the known conversations, of which a save changes only one. */
const texts = new WeakMap<ChatThread, string>()

/** Returns the conversations as they are stored. */
export function readThreads(): ChatThread[] {
  const text = readText(threadsStorageKey) ?? ''
  if (text !== known.text) {
    known = {
      text,
      threads: readThreadEntries().map(thread => ({ ...thread, messages: readMessages(thread.messages) })),
    }
  }
  return known.threads
}

/** Returns the saved conversations, or the one of an older version, which is moved to where the others are kept. */
export function loadThreads(legacyKey = oldKey): ChatThread[] {
  const threads = readThreads()
  if (threads.length) return threads
  const messages = readMessages(readStored(legacyKey, listSchema) ?? [])
  if (!messages.length) return []
  const thread = { id: newThreadId(), title: threadTitle(messages), updatedAt: Date.now(), messages }
  if (saveThreads([thread])) removeStored(legacyKey)
  return [thread]
}

/**
 * Stores the most recent conversations without their photos. If they take too much room, or if the storage is full, the
 * oldest ones are given up until the rest fits. Returns true if something was stored.
 */
export function saveThreads(threads: readonly ChatThread[]): boolean {
  const kept = newestFirst(threads).slice(0, mostThreads).map(withoutPhotos)
  while (kept.length > 1 && sum(kept.map(thread => textOf(thread).length)) > mostCharacters) kept.pop()
  let saved = writeThreads(kept)
  // What is stored already fits, so only a storage that takes nothing at all refuses it.
  const isFull = !saved && writeText(threadsStorageKey, readText(threadsStorageKey) ?? '[]')
  while (!saved && isFull && kept.length > 1) {
    kept.pop()
    saved = writeThreads(kept)
  }
  const detail = saved ? known.threads : readThreads()
  window.dispatchEvent(new CustomEvent(threadsChangedEvent, { detail }))
  return saved
}

function writeThreads(threads: ChatThread[]): boolean {
  const text = `[${threads.map(textOf)}]`
  const saved = writeText(threadsStorageKey, text)
  if (saved) known = { text, threads }
  return saved
}

function textOf(thread: ChatThread): string {
  const text = texts.get(thread) ?? JSON.stringify(thread)
  texts.set(thread, text)
  return text
}

function withoutPhotos(thread: ChatThread): ChatThread {
  const messages = thread.messages.map(message => {
    const parts = message.parts.filter(({ type }) => type !== 'file' && type !== 'data-status')
    const photos = photosOf(message).length
    if (parts.length === message.parts.length) return message
    return { ...message, parts, ...(photos && { metadata: { ...message.metadata, droppedPhotos: photos } }) }
  })
  const isChanged = messages.some((message, index) => message !== thread.messages[index])
  return isChanged ? { ...thread, messages } : thread
}

/** Puts the thread into the list, in the place of its earlier version. */
export const upsertThread = (threads: readonly ChatThread[], thread: ChatThread) =>
  newestFirst([thread, ...threads.filter(({ id }) => id !== thread.id)])

export const newThreadId = () => `t-${Date.now().toString(36)}-${Math.random().toString(36).slice(2, 8).padEnd(6, '0')}`

export function threadTitle(messages: readonly ChatMessage[]) {
  const question = messages.find(({ role }) => role === 'user')
  const text = question ? messageText(question) : ''
  if (text.length > longestTitle) return `${text.slice(0, longestTitle).trimEnd()}…`
  return text || 'گفتگوی بدون عنوان'
}
