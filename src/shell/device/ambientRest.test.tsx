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

test('a tap is answered before what moves is paused, while scrolling pauses it at once', () => {
  const end = runAmbientRest()
  const isHeldAfter = (ms: number) => {
    vi.advanceTimersByTime(ms)
    return document.documentElement.hasAttribute('data-rest-held')
  }
  window.dispatchEvent(new Event('pointerdown'))
  vi.advanceTimersByTime(80)
  window.dispatchEvent(new Event('pointerup'))
  expect([isAmbientRest(), isHeldAfter(250), isHeldAfter(100), isHeldAfter(1700)]).toEqual([true, false, true, false])
  window.dispatchEvent(new Event('scroll'))
  expect(isHeldAfter(0)).toBe(true)
  end()
  expect(isHeldAfter(1000)).toBe(false)
})
