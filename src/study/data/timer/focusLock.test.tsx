import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import {
  focusLockedSeconds,
  focusLockShare,
  type NativePinState,
  startFocusLock,
  useFocusLockStore,
  watchFocusLock,
} from './focusLock'

const phone = vi.hoisted(() => ({ screen: { state: 'none', foreground: true, pinningSetting: 1 }, stops: 0 }))

vi.mock('@capacitor/core', () => ({
  Capacitor: { isNativePlatform: () => true, getPlatform: () => 'android', isPluginAvailable: () => true },
  registerPlugin: () => ({
    start: async () => phone.screen,
    state: async () => phone.screen,
    stop: async () => {
      phone.stops++
      return { ...phone.screen, state: 'none' }
    },
    addListener: async () => ({ remove: async () => {} }),
  }),
}))

const pin = (screen: Partial<NativePinState>) => {
  phone.screen = { ...phone.screen, ...screen }
}

beforeEach(() => {
  localStorage.clear()
  vi.useFakeTimers({ now: new Date('2026-03-25T08:00:00Z') })
})
afterEach(() => vi.useRealTimers())

test('only time on the pinned screen of a running round counts, until the student leaves it', async () => {
  const [onBroken, onPinned] = [vi.fn(), vi.fn()]
  await startFocusLock('round')
  let stop = watchFocusLock('round', true, onBroken, onPinned)
  await vi.advanceTimersByTimeAsync(4000)
  expect(focusLockedSeconds('round')).toBe(0)

  pin({ state: 'pinned' })
  await vi.advanceTimersByTimeAsync(2000)
  expect(onPinned).toHaveBeenCalledOnce()
  await vi.advanceTimersByTimeAsync(90_600)
  expect([focusLockedSeconds('round'), focusLockedSeconds('another')]).toEqual([90, 0])

  // During a pause the screen stays pinned, but the time is not counted.
  stop()
  stop = watchFocusLock('round', false, onBroken, onPinned)
  await vi.advanceTimersByTimeAsync(60_000)
  expect(focusLockedSeconds('round')).toBe(90)

  pin({ foreground: false })
  await vi.advanceTimersByTimeAsync(10_000)
  expect(onBroken).toHaveBeenCalledOnce()
  expect(phone.stops).toBe(1)
  expect(useFocusLockStore.getState()).toMatchObject({ wanted: false, asking: false })
  stop()
})

test('the share of a round never passes the whole', () => {
  const ledger = { sessionId: 'round', lockedMs: 1_800_000, since: null }
  expect([focusLockShare(ledger, 'round', 1500), focusLockShare(ledger, 'round', 3600)]).toEqual([1, 0.5])
  expect(focusLockShare(ledger, null, 1500)).toBe(0)
})
