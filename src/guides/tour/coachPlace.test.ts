import { expect, test } from 'vitest'
import { holeAround, placeCoachCard, seatTarget } from './coachPlace'
import { readingMs } from './stepTime'

const view = { width: 390, height: 800, insetTop: 0, insetBottom: 0 }
const card = { width: 340, height: 150 }
const target = { x: 20, y: 500, width: 100, height: 40 }

test('the light follows the shape of its target and stays in the window', () => {
  expect(holeAround(target, 20, view, {})).toEqual({ x: 14, y: 494, width: 112, height: 52, radius: 26 })
  expect(holeAround(target, 0, view, { shape: 'pill' }).radius).toBe(26)
  expect(holeAround({ x: -4, y: 760, width: 500, height: 90 }, 8, view, { pad: 0 })).toEqual({
    x: 0,
    y: 760,
    width: 390,
    height: 40,
    radius: 8,
  })
})

test('the card stands beside the light, where there is room, and points at it', () => {
  const place = (y: number, height = 52, side?: 'top' | 'bottom') =>
    placeCoachCard({ x: 14, y, width: 112, height, radius: 0 }, card, view, side)
  expect(place(494)).toEqual({ x: 16, y: 560, side: 'bottom', arrow: 54 })
  expect(place(494, 52, 'top')).toEqual({ x: 16, y: 330, side: 'top', arrow: 54 })
  expect(place(700)).toMatchObject({ y: 536, side: 'top' })
  // The card fits on neither side, so it covers the target and has no arrow.
  expect(place(20, 760, 'bottom')).toMatchObject({ y: 634, side: 'bottom', arrow: null })
  expect(placeCoachCard(null, card, view)).toEqual({ x: 25, y: 325, side: 'center', arrow: null })
})

test('a target is scrolled to where the card has room beside it', () => {
  const small = { ...view, height: 640 }
  const tall = { width: 340, height: 300 }
  const seat = (y: number, height: number, card = tall, reach = { up: 900, down: 900 }) =>
    seatTarget({ x: 20, y, width: 350, height }, card, small, {}, reach)
  // Well in view, with room for the card; out of view; and in the middle, where the card fits on neither side.
  expect([seat(200, 60), seat(900, 60, card), seat(290, 60)]).toEqual([200, 290, 64])
  // The page has ended, so the target can only go down.
  expect(seat(290, 60, tall, { up: 0, down: 900 })).toBe(484)
  // There is no room for both, so the beginning is shown, and the card covers the end.
  expect([seat(200, 400), seat(-500, 2000), seat(150, 2000)]).toEqual([64, 64, 150])
  expect(placeCoachCard({ x: 14, y: 58, width: 362, height: 582, radius: 0 }, tall, small).side).toBe('bottom')
})

test('a step stays as long as it takes to read', () => {
  const words = (count: number) => ({ id: '', title: '', body: 'کلمه '.repeat(count) })
  expect([readingMs(words(2)), readingMs(words(10)), readingMs(words(40))]).toEqual([5000, 5700, 12_000])
  expect(readingMs({ ...words(10), autoMs: 8000 })).toBe(8000)
})
