import { act, fireEvent, render, screen } from '@testing-library/react'
import { beforeEach, expect, test, vi } from 'vitest'
import { defaultFocusRules } from '../../data/records/preferences'
import { useStudyStore } from '../../data/store/studyStore'
import { useFocusLockStore } from '../../data/timer/focusLock'
import { FocusLockController } from './FocusLockController'
import { FocusLockToggle } from './FocusLockToggle'

const phone = vi.hoisted(() => ({ pin: { state: 'none', foreground: true, pinningSetting: 1 }, calls: [] as string[] }))

vi.mock('@capacitor/core', () => ({
  Capacitor: { isNativePlatform: () => true, getPlatform: () => 'android', isPluginAvailable: () => true },
  registerPlugin: () => ({
    start: async () => {
      phone.calls.push('start')
      return phone.pin
    },
    stop: async () => {
      phone.calls.push('stop')
      phone.pin = { ...phone.pin, state: 'none' }
      return phone.pin
    },
    state: async () => phone.pin,
    setState: async () => {},
    addListener: async () => ({ remove: async () => {} }),
  }),
}))

const pass = (ms: number) => act(() => vi.advanceTimersByTimeAsync(ms))
const press = async (name: string) => {
  fireEvent.click(screen.getByRole('button', { name }))
  await pass(1200)
}
const setRound = (sessionId: string | null) =>
  act(() => useStudyStore.setState(({ timer }) => ({ timer: { ...timer, status: 'running', sessionId } })))

beforeEach(async () => {
  vi.useFakeTimers()
  phone.calls = []
  useFocusLockStore.setState(useFocusLockStore.getInitialState())
  useStudyStore.setState({ rules: { ...defaultFocusRules, lock_multiplier: 2, lock_full_percent: 80 } })
  render(
    <>
      <div id="device-screen" />
      <FocusLockToggle />
      <FocusLockController />
    </>,
  )
  setRound('round')
})

test('a student who declined, or had pinning switched off, can ask for the lock again', async () => {
  phone.pin = { state: 'none', foreground: true, pinningSetting: 0 }
  await press('قفل تمرکز، دو برابر آفرین')
  await press('قفل کن')
  expect(screen.queryByRole('button', { name: 'باز کردن تنظیمات' })).not.toBeNull()

  phone.pin = { ...phone.pin, pinningSetting: 1 }
  await pass(2000)
  await press('قفل کن')
  await press('قفل تمرکز، دو برابر آفرین')
  await press('قفل کن')
  expect(phone.calls).toEqual(['start', 'start', 'start'])

  phone.pin = { ...phone.pin, state: 'pinned' }
  await pass(2000)
  expect(screen.queryByRole('button', { name: 'قفله' })).not.toBeNull()
})

test('a lock from before the round holds until the round is over', async () => {
  setRound(null)
  phone.pin = { ...phone.pin, state: 'pinned' }
  act(() => useFocusLockStore.setState({ wanted: true, pin: 'pinned' }))
  setRound('next')
  await pass(4000)
  expect(phone.calls).toEqual([])
  setRound(null)
  await pass(100)
  expect(phone.calls).toEqual(['stop'])
  expect(useFocusLockStore.getState().wanted).toBe(false)
})
