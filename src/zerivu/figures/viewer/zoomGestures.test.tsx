import { beforeEach, expect, test, vi } from 'vitest'
import { createZoomGestures } from './zoomGestures'

const box = { left: 0, top: 0, width: 360, height: 600 } as DOMRect
const calls: string[] = []
const canSwipe = vi.fn((_direction: number) => true)
let stage: HTMLElement
let layer: HTMLElement

beforeEach(() => {
  calls.length = 0
  canSwipe.mockReturnValue(true)
  stage = document.createElement('div')
  layer = document.createElement('div')
  stage.getBoundingClientRect = () => box
  const options = {
    content: { width: 328, height: 164 },
    reduceMotion: false,
    onDismiss: () => calls.push('close'),
    onDismissProgress: () => {},
    onSwipe: (direction: number) => calls.push(`go ${direction}`),
    canSwipe,
  }
  createZoomGestures(stage, layer, () => options, vi.fn())
})

/** Coordinates are relative to the middle of the stage. */
function point(type: string, x: number, y: number, at = 0, pointerId = 1) {
  const place = { clientX: 180 + x, clientY: 300 + y }
  const event = new PointerEvent(`pointer${type}`, { pointerId, bubbles: true, ...place })
  Object.defineProperty(event, 'timeStamp', { value: at })
  stage.dispatchEvent(event)
}
const place = () => layer.style.transform

test.each([
  ['far to the right', 70, 0, 'up', ['go 1']],
  ['far to the left', -70, 0, 'up', ['go -1']],
  ['a little aside', 50, 0, 'up', []],
  ['far aside, but is interrupted', 70, 0, 'cancel', []],
  ['far down', 20, 120, 'up', ['close']],
  ['far up', 0, -120, 'up', ['close']],
  ['a little down', 0, 100, 'up', []],
  ['far down, but is interrupted', 0, 120, 'cancel', []],
])('a finger that goes %s leaves the picture or lets it return', (_, x, y, end, expected) => {
  point('down', 0, 0)
  point('move', x, y)
  point(end, x, y)
  expect(calls).toEqual(expected)
  if (!expected.length) expect(place()).toBe('translate(0px, 0px) scale(1)')
})

test('where there is no further figure, the picture follows unwillingly and comes back', () => {
  canSwipe.mockReturnValue(false)
  point('down', 0, 0)
  point('move', 100, 0)
  expect(place()).toBe('translate(30px, 0px) scale(1)')
  point('up', 100, 0)
  expect([calls, place()]).toEqual([[], 'translate(0px, 0px) scale(1)'])
})

test.each([
  [250, 20, 'translate(-30px, 0px) scale(2.5)'],
  [350, 20, ''],
  [250, 40, ''],
])('a second tap after %i ms and %i px zooms where it falls, or is another first one', (ms, px, expected) => {
  point('down', 0, 0)
  point('up', 0, 0)
  point('down', px, 0, ms)
  point('up', px, 0, ms)
  expect(place()).toBe(expected)
})

test('two fingers zoom, and the one that stays goes on moving the picture', () => {
  point('down', -50, 0)
  point('down', 50, 0, 0, 2)
  point('move', 250, 0, 0, 2)
  expect(place()).toBe('translate(100px, 0px) scale(3)')
  point('up', 250, 0, 0, 2)
  point('move', -80, 0, 100)
  expect(place()).toBe('translate(70px, 0px) scale(3)')
  point('up', -80, 0, 300)
  expect(place()).toBe('translate(70px, 0px) scale(3)')
})
