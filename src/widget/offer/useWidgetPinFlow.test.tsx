import { act, renderHook } from '@testing-library/react'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'

const phone = vi.hoisted(() => ({
  installed: false,
  requested: true,
  resume: () => {},
  pause: () => {},
}))
vi.mock('../homeWidget', () => ({
  readWidgetStatus: async () => ({ installed: phone.installed, canPin: true }),
  requestWidgetPin: async () => phone.requested,
}))
vi.mock('@/core/android/appLifecycle', () => ({
  onAppResume: (listener: () => void) => {
    phone.resume = listener
    return () => {}
  },
  onAppPause: (listener: () => void) => {
    phone.pause = listener
    return () => {}
  },
}))

const { useWidgetPinFlow } = await import('./useWidgetPinFlow')
const pass = (ms: number) => act(() => vi.advanceTimersByTimeAsync(ms))

beforeEach(() => {
  vi.useFakeTimers()
  Object.assign(phone, { installed: false, requested: true })
})
afterEach(() => void vi.useRealTimers())

async function openFlow() {
  const onAdded = vi.fn()
  const { result } = renderHook(() => useWidgetPinFlow('offer', onAdded))
  act(() => result.current.show({ installed: false, canPin: true }))
  await act(() => result.current.add())
  return { flow: result, onAdded }
}

test('the sheet waits behind the dialog of the launcher, and asks again when no widget has come of it', async () => {
  const { flow } = await openFlow()
  phone.pause()
  await pass(20_000)
  expect(flow.current.step).toBe('waiting')
  phone.resume()
  await pass(1000)
  expect(flow.current.step).toBe('retry')
})

test('without a dialog the student may try again, and a widget that comes later still counts, once', async () => {
  const { flow, onAdded } = await openFlow()
  await pass(4000)
  expect(flow.current.step).toBe('retry')
  phone.installed = true
  await pass(10_000)
  expect(flow.current.step).toBe('added')
  expect(onAdded).toHaveBeenCalledOnce()
  let isDecline = true
  act(() => {
    isDecline = flow.current.close()
  })
  expect(isDecline).toBe(false)
})

test('a launcher that refuses leads to the steps by hand', async () => {
  phone.requested = false
  const { flow } = await openFlow()
  await pass(5000)
  expect(flow.current.step).toBe('manual')
})
