import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { runAmbientRest } from './ambientRest'

class Effect {
  constructor(readonly target: Element) {}
  getTiming = () => ({ iterations: Infinity })
}
class Keyframes {
  playState = 'running'
  effect: Effect
  constructor(
    id: string,
    readonly animationName: string,
  ) {
    this.effect = new Effect(document.getElementById(id)!)
  }
}

beforeEach(() => {
  vi.useFakeTimers()
  vi.stubGlobal('requestIdleCallback', undefined)
  vi.stubGlobal('KeyframeEffect', Effect)
  vi.stubGlobal('CSSAnimation', Keyframes)
  document.body.innerHTML = '<i id="bob"></i><i id="spin"></i><p role="status"><i id="told"></i></p>'
  const running = [new Keyframes('bob', 'bob'), new Keyframes('spin', 'pull-spin'), new Keyframes('told', 'bob')]
  Object.assign(document, { getAnimations: () => running })
})
afterEach(() => {
  vi.useRealTimers()
  vi.unstubAllGlobals()
})

test('decoration moves from two seconds after the last touch for eight seconds; what tells something goes on', () => {
  const end = runAmbientRest()
  const held = () => [...document.querySelectorAll('[data-rest-held]')].map(({ id }) => id).join(' ')
  const after = (ms: number) => {
    vi.advanceTimersByTime(ms)
    return held()
  }
  expect([after(7900), after(200)]).toEqual(['', 'bob'])
  window.dispatchEvent(new Event('pointerup'))
  expect([after(1900), after(200), after(7700), after(300)]).toEqual(['bob', '', '', 'bob'])
  window.dispatchEvent(new Event('pointerup'))
  after(3000)
  window.dispatchEvent(new Event('pointerdown'))
  expect([after(50), after(60_000)]).toEqual(['bob', 'bob'])
  end()
  expect(held()).toBe('')
})
