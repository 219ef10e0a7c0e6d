import { render } from '@testing-library/react'
import { useRef } from 'react'
import { afterEach, expect, test, vi } from 'vitest'
import { useLoopHold } from '@/avatar/scene/useLoopHold'

afterEach(() => {
  vi.unstubAllGlobals()
})

class Effect {
  constructor(
    readonly target: Element,
    readonly iterations: number,
  ) {}
  getTiming() {
    return { iterations: this.iterations }
  }
}

function Scene({ hidden }: { hidden: boolean }) {
  const root = useRef<HTMLDivElement>(null)
  useLoopHold(root, hidden, 'data-held')
  return (
    <div ref={root}>
      <i id="loop" />
      <i id="once" />
    </div>
  )
}

test('out of view endless movements rest, and those that end go on', async () => {
  vi.stubGlobal('KeyframeEffect', Effect)
  const { container, rerender } = render(<Scene hidden={false} />)
  const loop = container.querySelector('#loop')!
  const once = container.querySelector('#once')!
  const animations = [new Effect(loop, Number.POSITIVE_INFINITY), new Effect(once, 1)]
  Object.assign(container.firstElementChild!, {
    getAnimations: () => animations.map(effect => ({ effect, playState: 'running' })),
  })
  rerender(<Scene hidden />)
  await vi.waitFor(() => expect(loop.hasAttribute('data-held')).toBe(true))
  expect(once.hasAttribute('data-held')).toBe(false)
  rerender(<Scene hidden={false} />)
  expect(loop.hasAttribute('data-held')).toBe(false)
})
