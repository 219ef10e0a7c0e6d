import { renderHook } from '@testing-library/react'
import { expect, test, vi } from 'vitest'
import { useFlickClose } from './useFlickClose'

function touch(type: string, clientY: number, timeStamp: number) {
  const event = Object.assign(new Event(type), { touches: [{ clientY }] })
  window.dispatchEvent(Object.defineProperty(event, 'timeStamp', { value: timeStamp }))
}

test('a flick closes the sheet, and a quick second tap lower down does not', () => {
  const popup = document.createElement('div')
  popup.toggleAttribute('data-swiping')
  const close = vi.fn()
  renderHook(() => useFlickClose(true, { current: popup }, close))

  for (const [y, time] of [
    [200, 1000],
    [800, 1400],
  ] as const) {
    touch('touchstart', y, time)
    touch('touchend', y, time + 40)
  }
  expect(close).not.toHaveBeenCalled()

  touch('touchstart', 200, 2000)
  touch('touchmove', 260, 2020)
  touch('touchend', 260, 2030)
  expect(close).toHaveBeenCalledOnce()
})
