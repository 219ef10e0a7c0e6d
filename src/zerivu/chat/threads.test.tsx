import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { refuseWrites } from '@/core/storage/localStore'
import { type ChatMessage, findDataPart, windowMessages } from './messages'
import { recentThreads } from './recentThreads'
import { type ChatThread, loadThreads, readThreads, saveThreads, threadTitle } from './threads'

const key = 'study-ai-threads:v1'
const say = (text: string, role: ChatMessage['role'] = 'user'): ChatMessage => ({
  id: `${role}-${text}`,
  role,
  parts: [{ type: 'text', text }],
})
const thread = (updatedAt: number, messages = [say(`سؤال ${updatedAt}`)]): ChatThread => ({
  id: `t-${updatedAt}`,
  title: threadTitle(messages),
  updatedAt,
  messages,
})
const storedIds = () => readThreads().map(({ id }) => id)

beforeEach(() => localStorage.clear())
afterEach(() => vi.unstubAllGlobals())

test('the 30 latest conversations are saved, with the number of their photos instead of the photos', () => {
  const changed = vi.fn()
  window.addEventListener('study-threads-changed', changed, { once: true })
  const photo = { type: 'file' as const, mediaType: 'image/png', filename: 'a.png', url: 'data:image/png;base64,AA==' }
  const question = { ...say('حلش کن'), parts: [photo, photo, ...say('حلش کن').parts] }
  const status: ChatMessage = { ...say('باشه', 'assistant'), parts: [{ type: 'data-status', data: 1 }] }
  const threads = Array.from({ length: 31 }, (_, index) => thread(index, [question, status]))
  expect(saveThreads(threads)).toBe(true)
  expect(storedIds()).toEqual(
    threads
      .slice(1)
      .map(({ id }) => id)
      .reverse(),
  )
  const [saved, answer] = readThreads()[0]!.messages
  expect(saved).toMatchObject({ parts: [{ type: 'text' }], metadata: { droppedPhotos: 2 } })
  expect(answer!.parts).toEqual([])
  expect(changed).toHaveBeenCalledOnce()
  // Saving it once more must not forget them.
  saveThreads(readThreads())
  expect(readThreads()[0]!.messages[0]!.metadata).toEqual({ droppedPhotos: 2 })
})

test('a full storage gives up the oldest conversations, and never the latest', () => {
  saveThreads([thread(1), thread(2)])
  const room = localStorage.getItem(key)!.length + 20
  let stored = localStorage.getItem(key)
  vi.stubGlobal('localStorage', {
    getItem: () => stored,
    setItem: (_key: string, text: string) => {
      if (text.length > room) throw new DOMException('full', 'QuotaExceededError')
      stored = text
    },
  })
  expect(saveThreads([thread(1), thread(2), thread(3)])).toBe(true)
  expect(storedIds()).toEqual(['t-3', 't-2'])
  expect(saveThreads([thread(4, [say('ب'.repeat(room))])])).toBe(false)
  expect(storedIds()).toEqual(['t-3', 't-2'])
})

test('long conversations leave room in the storage for the rest of the app', () => {
  let stored: string | null = null
  vi.stubGlobal('localStorage', { getItem: () => stored, setItem: (_key: string, text: string) => (stored = text) })
  const long = (length: number) => [
    say('سلام'),
    { ...say('', 'assistant'), parts: [{ type: 'text' as const, text: 'ب'.repeat(length) }] },
  ]
  saveThreads(Array.from({ length: 30 }, (_, index) => thread(index, long(700_000))))
  expect(storedIds()).toEqual(['t-29', 't-28', 't-27', 't-26'])
  saveThreads([thread(1), thread(2, long(3_500_000))])
  expect(storedIds()).toEqual(['t-2'])
})

test('the conversation of an older version moves to the others', () => {
  localStorage.setItem('study-ai-chat:v2', JSON.stringify([say('سلام', 'assistant'), say('بار چیست؟')]))
  const [moved] = loadThreads()
  expect(moved).toMatchObject({ title: 'بار چیست؟', messages: [{}, {}] })
  expect(storedIds()).toEqual([moved!.id])
  expect(localStorage.getItem('study-ai-chat:v2')).toBeNull()
})

test('what is damaged is left out, and the rest is read', () => {
  const { id, messages } = thread(1)
  const broken = [null, 5, { id: 7, messages: [] }, { id: 'no messages' }]
  localStorage.setItem(key, JSON.stringify([...broken, { id, messages: [...messages, { id: 'x' }, null] }]))
  expect(readThreads()).toMatchObject([{ id, messages }])
  expect(readThreads()[0]!.messages).toHaveLength(1)
  localStorage.setItem(key, '{')
  expect([loadThreads(), recentThreads()]).toEqual([[], []])
})

test.each([
  ['ا'.repeat(60), 'ا'.repeat(60)],
  ['ا'.repeat(61), `${'ا'.repeat(60)}…`],
  [`${'ا'.repeat(59)} ب`, `${'ا'.repeat(59)}…`],
  ['  ', 'گفتگوی بدون عنوان'],
])('the question %j gives a title', (text, title) => {
  expect(threadTitle([say('جواب', 'assistant'), say(text)])).toBe(title)
})

test.each([
  ['uuauauauauauauauauauauaua', 20],
  ['uaauauauauauauauauauauaua', 20],
  ['uauauaauauauauauauauauaua', 18],
  ['uaaaaaaaaaaaaaaaaaaaaaaaa', 20],
  ['auau', 4],
])('of the conversation %s, the last %i messages are sent', (roles, count) => {
  const messages = [...roles].map((role, index) => say(`${index}`, role === 'u' ? 'user' : 'assistant'))
  const sent = windowMessages(messages)
  expect(sent).toEqual(messages.slice(-count))
})

test('of two parts of one kind, the later one counts', () => {
  const parts = [1, 2].map(data => ({ type: 'data-cost' as const, data }))
  expect(findDataPart({ id: 'a', role: 'assistant', parts }, 'cost')).toBe(2)
})

// This one is last, because writes stay refused until the page is loaded again.
test('after a wipe nothing is written back', () => {
  refuseWrites(name => name.startsWith('study-ai-'))
  expect(saveThreads([thread(1), thread(2)])).toBe(false)
  expect(localStorage.getItem(key)).toBeNull()
})
