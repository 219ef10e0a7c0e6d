import { fireEvent, render, screen, waitFor } from '@testing-library/react'
import { StrictMode } from 'react'
import { afterEach, expect, test, vi } from 'vitest'
import type { NotifyAskMoment } from '@/ui/device/notifyAsk'
import type { ExactAlarmStatus } from '../../data/timer/nativeTimer'
import { readNotifyAskTimes } from '../../shared/notifications'
import { NotifyAskSheet } from './NotifyAskSheet'
import { requestNotificationPermission } from './requestNotificationPermission'

/**
 * Mock factories are hoisted above the imports, so the object they read has to be hoisted too. The
 * mocks look at it on each call, which lets a test change an answer after the modules are loaded.
 */
const phone = vi.hoisted(() => ({
  isThere: true,
  answer: 'granted' as string | null,
  exactAlarm: { required: true, granted: false } as ExactAlarmStatus,
}))

vi.mock('../../data/timer/nativeTimer', () => ({
  hasNativeTimer: () => phone.isThere,
  requestNativeNotificationPermission: async () => phone.answer,
  getNativeExactAlarmStatus: async () => phone.exactAlarm,
  requestExactAlarmAccess: async () => {},
}))

// Asks are kept in localStorage, so without the clearing one test's ask would count in the next.
afterEach(() => {
  localStorage.clear()
  vi.unstubAllGlobals()
})

function openSheet(moment: NotifyAskMoment) {
  const onDone = vi.fn()
  render(
    <StrictMode>
      <div id="device-screen" />
      <NotifyAskSheet open moment={moment} onDone={onDone} />
    </StrictMode>,
  )
  return onDone
}

// StrictMode runs the effect twice on mounting, yet only one new time may appear. The old key's
// 5000 moves into the list and the key is removed.
test('an opened sheet counts as one ask, with the one of an earlier version', () => {
  localStorage.setItem('velmor.focus-alert-asked:v1', '5000')
  openSheet('zerivu')
  expect(readNotifyAskTimes()).toEqual([5000, expect.any(Number)])
  expect(localStorage.getItem('velmor.focus-alert-asked:v1')).toBeNull()
})

// Only a granted permission at the focus moment leads to the second button. In the other rows
// onDone must follow the first click.
test.each([
  ['focus', 'granted', true],
  ['focus', 'denied', false],
  ['round', 'granted', false],
] as const)('at the moment %s, with notices %s, the exact alarm is asked for: %s', async (moment, answer, asks) => {
  phone.answer = answer
  const onDone = openSheet(moment)
  fireEvent.click(await screen.findByRole('button', { name: 'آره، خبرم کن' }))
  if (asks) fireEvent.click(await screen.findByRole('button', { name: 'باز کن' }))
  await waitFor(() => expect(onDone).toHaveBeenCalledOnce())
})

test.each([
  ['a phone that fails', null, undefined, 'unsupported'],
  ['a phone that may ask again', 'prompt-with-rationale', undefined, 'prompt'],
  ['a browser without notices', undefined, undefined, 'unsupported'],
  ['a browser whose question was waved away', undefined, async () => 'default', 'prompt'],
  ['a browser that refuses to ask', undefined, () => Promise.reject(new Error('no')), 'denied'],
])('%s', async (_name, answer, requestPermission, expected) => {
  // An undefined answer means there is no phone, so the browser path is taken; null is a phone
  // that gave no answer. An undefined requestPermission likewise leaves Notification itself
  // undefined.
  phone.isThere = answer !== undefined
  phone.answer = answer ?? null
  vi.stubGlobal('Notification', requestPermission && { requestPermission })
  const heard = vi.fn()
  window.addEventListener('velmor:notify-permission', heard, { once: true })
  expect(await requestNotificationPermission()).toBe(expected)
  expect(heard).toHaveBeenCalledOnce()
})
