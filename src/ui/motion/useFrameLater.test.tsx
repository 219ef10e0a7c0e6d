import { act, renderHook } from '@testing-library/react'
import { expect, test } from 'vitest'
import { useFrameLater } from './useFrameLater'

const nextFrame = () => act(() => new Promise<unknown>(resolve => requestAnimationFrame(resolve)))

test('a value follows one frame later, and at once where nobody sees it', async () => {
  const { result, rerender } = renderHook(({ view, isSeen }) => useFrameLater(view, isSeen), {
    initialProps: { view: 'plan', isSeen: true },
  })
  rerender({ view: 'timer', isSeen: true })
  expect(result.current).toBe('plan')
  await nextFrame()
  expect(result.current).toBe('timer')

  rerender({ view: 'plan', isSeen: false })
  expect(result.current).toBe('plan')
  rerender({ view: 'plan', isSeen: true })
  expect(result.current).toBe('plan')
})
