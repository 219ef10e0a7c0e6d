import { act, render } from '@testing-library/react'
import { useRef } from 'react'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { useLoopHold } from './useLoopHold'

class Effect {
  constructor(
    readonly target: Element,
    readonly iterations: number,
  ) {}
  getTiming() {
    return { iterations: this.iterations }
  }
}

beforeEach(() => {
  vi.useFakeTimers()
  vi.stubGlobal('requestIdleCallback', undefined)
  vi.stubGlobal('KeyframeEffect', Effect)
  vi.stubGlobal('CSSAnimation', class {})
})
afterEach(() => {
  vi.useRealTimers()
  vi.unstubAllGlobals()
})

function Page({ isSeen }: { isSeen: boolean }) {
  const root = useRef<HTMLDivElement>(null)
  useLoopHold(root, isSeen, 'data-held')
  return (
    <div ref={root}>
      <i id="loop" />
      <i id="once" />
    </div>
  )
}

test('on a screen that nobody sees endless movements rest, and those that end go on', () => {
  const { container, rerender } = render(<Page isSeen />)
  const loop = container.querySelector('#loop')!
  const once = container.querySelector('#once')!
  const elsewhere = document.createElement('i')
  const effects = [new Effect(loop, Infinity), new Effect(once, 1), new Effect(elsewhere, Infinity)]
  Object.assign(document, { getAnimations: () => effects.map(effect => ({ effect, playState: 'running' })) })
  const held = () => [loop, once, elsewhere].map(element => element.hasAttribute('data-held'))

  // What moves is found while the page is seen, so that leaving it needs no search.
  act(() => void vi.advanceTimersByTime(5000))
  expect(held()).toEqual([false, false, false])
  rerender(<Page isSeen={false} />)
  act(() => void vi.advanceTimersByTime(50))
  expect(held()).toEqual([true, false, false])
  rerender(<Page isSeen />)
  act(() => void vi.advanceTimersByTime(50))
  expect(held()).toEqual([false, false, false])
})
