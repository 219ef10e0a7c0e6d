import { act, renderHook } from '@testing-library/react'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { registerDrawerHistory } from '@/core/history/drawerHistory'
import { armInstallNudge, isInstallNudgeDue } from './installNudge'
import { useInstallNudge } from './useInstallNudge'

const pass = (ms: number) => act(() => vi.advanceTimersByTimeAsync(ms))
const browse = (userAgent: string) => {
  vi.spyOn(navigator, 'userAgent', 'get').mockReturnValue(userAgent)
  vi.stubGlobal('matchMedia', () => ({ matches: false }))
}

beforeEach(() => {
  localStorage.clear()
  vi.useFakeTimers()
})
afterEach(() => {
  vi.useRealTimers()
  vi.restoreAllMocks()
  vi.unstubAllGlobals()
})

test('the invitation waits until other sheets are closed, and comes once for each device', async () => {
  browse('Linux; Android 14')
  const closeSheet = registerDrawerHistory(() => {})
  const { result } = renderHook(() => useInstallNudge(true))
  act(armInstallNudge)
  await pass(10_000)
  expect(result.current.open).toBe(false)
  closeSheet()
  await pass(1000)
  expect(result.current).toMatchObject({ open: true, variant: 'android' })

  // Not even if the device could not store that it was shown.
  localStorage.clear()
  act(() => result.current.close())
  act(armInstallNudge)
  await pass(10_000)
  expect(result.current.open).toBe(false)
})

test('a computer is never invited', async () => {
  browse('X11; Linux x86_64')
  armInstallNudge()
  const { result } = renderHook(() => useInstallNudge(true))
  await pass(10_000)
  expect(result.current.open).toBe(false)
  expect(isInstallNudgeDue()).toBe(false)
})
