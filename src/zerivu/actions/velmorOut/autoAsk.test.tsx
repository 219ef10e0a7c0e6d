import { beforeEach, expect, test, vi } from 'vitest'
import type { ChatMessage } from '../../chat/messages'
import { saveThreads } from '../../chat/threads'

const message = (id: string, role: ChatMessage['role'] = 'assistant'): ChatMessage => ({ id, role, parts: [] })
const save = (...messages: ChatMessage[]) => saveThreads([{ id: 't', title: '', updatedAt: 1, messages }])

/** Opens the module as a new window would. */
async function openWindow() {
  vi.resetModules()
  return (await import('./autoAsk')).claimAutoAsk
}

beforeEach(() => localStorage.clear())

test('a question asks itself again once, in one of the windows', async () => {
  save(message('q', 'user'), message('out'))
  const windows = [await openWindow(), await openWindow()]
  const claims = await Promise.all(windows.map(claim => claim('out')))
  expect(claims.filter(Boolean)).toHaveLength(1)
  expect(await (await openWindow())('out')).toBe(false)
})

test('a conversation that went on elsewhere is left alone', async () => {
  save(message('q', 'user'), message('out'), message('next', 'user'))
  expect(await (await openWindow())('out')).toBe(false)
})

test('a second card waits for 15 s', async () => {
  const claim = await openWindow()
  save(message('one'))
  expect(await claim('one')).toBe(true)
  save(message('two'))
  expect(await claim('two')).toBe(false)
  vi.spyOn(Date, 'now').mockReturnValue(Date.now() + 15_000)
  expect(await claim('two')).toBe(true)
})
