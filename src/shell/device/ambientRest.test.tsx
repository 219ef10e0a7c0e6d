import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { isAmbientRest } from '@/ui/env/signals'
import { runAmbientRest } from './ambientRest'

beforeEach(() => void vi.useFakeTimers())
afterEach(() => void vi.useRealTimers())

test('decoration moves from two seconds after the last touch for eight seconds', () => {
  const end = runAmbientRest()
  const restsAfter = (ms: number) => {
    vi.advanceTimersByTime(ms)
    return isAmbientRest()
  }
  expect([restsAfter(7900), restsAfter(200)]).toEqual([false, true])
  window.dispatchEvent(new Event('pointerup'))
  expect([restsAfter(1900), restsAfter(200), restsAfter(7700), restsAfter(300)]).toEqual([true, false, false, true])
  window.dispatchEvent(new Event('pointerup'))
  restsAfter(3000)
  window.dispatchEvent(new Event('pointerdown'))
  expect([restsAfter(50), restsAfter(60_000)]).toEqual([true, true])
  end()
  expect(isAmbientRest()).toBe(false)
})
