import { beforeEach, expect, test, vi } from 'vitest'
import { dayMs } from '@/core/time/durations'
import { readNotifyAskTimes, shouldAskNotifications } from './notifications'

const now = Date.now()

beforeEach(() => localStorage.clear())

test('earlier asks are read from both places', () => {
  const read = (times: string, first = '') => {
    localStorage.setItem('velmor.notify-asks:v1', times)
    localStorage.setItem('velmor.focus-alert-asked:v1', first)
    return readNotifyAskTimes()
  }
  expect(read('[1000,"x",2000]')).toEqual([1000, 2000])
  expect(read('[1000]', '5000')).toEqual([5000, 1000])
  expect(read('[5000]', '5000')).toEqual([5000])
  expect(read('broken')).toBeNull()
})

test.each([
  ['never asked', [], 'default', true],
  ['asked three days ago', [now - 3 * dayMs], 'default', true],
  ['asked two days ago', [now - 2 * dayMs], 'default', false],
  ['asked three times', [1, 2, 3], 'default', false],
  ['decided', [], 'denied', false],
])('whether to ask a student who was %s', async (_name, times, permission, expected) => {
  localStorage.setItem('velmor.notify-asks:v1', JSON.stringify(times))
  vi.stubGlobal('Notification', { permission })
  expect(await shouldAskNotifications()).toBe(expected)
})
