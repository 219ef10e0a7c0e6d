import { expect, test } from 'vitest'
import { freeShare, pourDistance, splitVesselLevels, vesselLevels } from './vesselLevels'

const levels = (more: object) =>
  vesselLevels({ free: 0, freeCap: 30, reserve: 0, reserveScale: 300, single: false, ...more })

test.each([
  ['nothing', {}, 0, 0, 138],
  ['one velmor', { free: 1 }, 8.96, 0, 129.04],
  ['a full free allowance', { free: 30 }, 43.12, 0, 94.88],
  ['both full', { free: 90, reserve: 900 }, 43.12, 52.64, 42.24],
  ['a little reserve', { reserve: 1 }, 0, 11.2, 126.8],
  ['a free allowance alone, full to the brim', { free: 30, single: true }, 118, 0, 20],
  ['half a reserve alone', { reserve: 150, single: true }, 0, 56, 82],
])('the flask holds %s', (_, contents, free, reserve, surface) => {
  const drawn = levels(contents)
  expect(drawn.freeHeight).toBeCloseTo(free)
  expect(drawn.reserveHeight).toBeCloseTo(reserve)
  expect(drawn.surface).toBeCloseTo(surface)
})

test('gifts are drawn with the free allowance, as far as the reserve goes', () => {
  expect(splitVesselLevels(10, 50, 20)).toEqual({ free: 30, reserve: 30 })
  expect(splitVesselLevels(10, 50, 80)).toEqual({ free: 60, reserve: 0 })
  expect(splitVesselLevels(10, 50, -5)).toEqual({ free: 10, reserve: 50 })
})

test('a pour moves the surface enough to be seen, and never far', () => {
  expect([1, 10, 500].map(amount => Math.round(pourDistance(amount, 60, freeShare)))).toEqual([3, 7, 18])
})
