import { expect, test } from 'vitest'
import { captureStepGhost, registerLiveLayer, takeStepCapture } from './stepGhost'

test('the copy of the leaving page keeps what was typed, and shares no id with the live one', () => {
  const live = document.createElement('div')
  live.dataset.live = ''
  live.innerHTML = `
    <div data-scroll><input>
      <svg><linearGradient id="ink"/><rect fill="url(#ink)"/><use href="#ink"/><use href="#elsewhere"/></svg>
    </div>`
  live.querySelector('input')!.value = 'مینا'
  const unregister = registerLiveLayer(live)
  captureStepGhost(1)
  const { ghost, direction } = takeStepCapture()!

  expect(direction).toBe(1)
  expect(ghost.querySelector('input')!.value).toBe('مینا')
  expect(ghost.querySelector('svg')!.innerHTML).toBe(
    '<linearGradient id="ink-leaving"></linearGradient><rect fill="url(#ink-leaving)"></rect><use href="#ink-leaving"></use><use href="#elsewhere"></use>',
  )
  expect(live.querySelector('#ink')).not.toBe(null)
  expect(ghost.matches('[aria-hidden="true"][inert]:not([data-live])')).toBe(true)

  captureStepGhost(-1)
  unregister()
  expect(takeStepCapture()).toBe(null)
})
