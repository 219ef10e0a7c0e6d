import { expect, test } from 'vitest'
import { boundTransform, boxOf, fitInto, unzoomed, zoomAbout } from './zoomTransform'

const stage = { width: 360, height: 600 }
const content = fitInto(boxOf(stage), { width: 400, height: 200 })

test('the whole picture fits, and when zoomed it moves to its edges and no further', () => {
  expect(content).toEqual({ width: 328, height: 164 })
  expect(fitInto(boxOf(stage), { width: 0, height: 9 })).toEqual({ width: 328, height: 544 })
  const pull = (x: number, y: number, from = unzoomed) => boundTransform({ scale: 2, x, y }, content, stage, from)
  expect(pull(500, 500)).toEqual({ scale: 2, x: 148, y: 0 })
  expect(pull(-500, -90)).toEqual({ scale: 2, x: -148, y: 0 })
  expect(boundTransform({ scale: 1, x: -5, y: 5 }, content, stage)).toEqual(unzoomed)
  // A pinch may leave the picture beyond its edges. The next movement doesn't make it jump.
  expect(pull(210, 0, { scale: 2, x: 200, y: 0 }).x).toBe(200)
  expect(pull(190, 0, { scale: 2, x: 200, y: 0 }).x).toBe(190)
})

test('zooming keeps what lies under the fingers there, and ends at four times the size', () => {
  const spot = { x: 50, y: -20 }
  expect(zoomAbout(unzoomed, spot, 3)).toEqual({ scale: 3, x: -100, y: 40 })
  expect(zoomAbout(unzoomed, spot, 9).scale).toBe(4)
  expect(zoomAbout({ scale: 3, x: 0, y: 0 }, spot, 0.2).scale).toBe(1)
  expect(zoomAbout(unzoomed, spot, Number.NaN)).toEqual(unzoomed)
})
