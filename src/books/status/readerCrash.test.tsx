import { renderHook } from '@testing-library/react'
import { beforeEach, expect, test, vi } from 'vitest'

const markKey = 'velmor.reader-open:v1'
const leaveMark = (mark: object) => localStorage.setItem(markKey, JSON.stringify(mark))

const held = new Set<string>()
const locks = {
  request: async (name: string, _: object, task: () => Promise<void>) => {
    held.add(name)
    await task()
    held.delete(name)
  },
  query: async () => ({ held: [...held].map(name => ({ name })) }),
}

beforeEach(() => {
  localStorage.clear()
  held.clear()
  vi.stubGlobal('navigator', { locks })
})

async function openPage() {
  vi.resetModules()
  return import('./readerCrash')
}

test.each([
  ['fresh', { ageMs: 60_000 }, { bookId: 'bio', light: false }],
  ['at its last moment', { ageMs: 1_800_000 }, { bookId: 'bio', light: false }],
  ['too old', { ageMs: 1_800_001 }, null],
  ['of the future', { ageMs: -1 }, null],
  ['of a light book', { ageMs: 0, light: true }, { bookId: 'bio', light: true }],
  ['unreadable', { ageMs: 0, bookId: 3 }, null],
])('a mark %s', async (_, { ageMs, ...mark }, crash) => {
  vi.useFakeTimers({ toFake: ['Date'], now: 1_800_000_000_000 })
  leaveMark({ bookId: 'bio', at: Date.now() - ageMs, light: false, ...mark })
  const { takeReaderCrash, useReaderLightStore } = await openPage()
  expect(await takeReaderCrash()).toEqual(crash)
  expect(await takeReaderCrash()).toBeNull()
  expect(useReaderLightStore.getState()).toMatchObject({ light: crash !== null, notice: crash })
  expect((await openPage()).useReaderLightStore.getState().light).toBe(crash !== null)
  expect(localStorage.getItem(markKey)).toBeNull()
  vi.useRealTimers()
})

test('the mark of a book that is open in another window is no crash', async () => {
  const reading = await openPage()
  const { unmount } = renderHook(() => reading.useReaderOpenGuard('bio', false))
  await vi.waitFor(() => expect(localStorage.getItem(markKey)).toContain('bio'))

  const { takeReaderCrash, useReaderLightStore } = await openPage()
  expect(await takeReaderCrash()).toBeNull()
  expect(useReaderLightStore.getState().light).toBe(false)
  expect(localStorage.getItem(markKey)).toContain('bio')

  unmount()
  await vi.waitFor(() => expect([localStorage.getItem(markKey), held.size]).toEqual([null, 0]))
})

test('a reader that opens before the look at the start leaves the earlier mark to it', async () => {
  leaveMark({ bookId: 'earlier', at: Date.now() - 1000, light: false })
  const page = await openPage()
  renderHook(() => page.useReaderOpenGuard('bio', false))
  expect(await page.takeReaderCrash()).toMatchObject({ bookId: 'earlier' })
  await vi.waitFor(() => expect(localStorage.getItem(markKey)).toContain('bio'))
})
