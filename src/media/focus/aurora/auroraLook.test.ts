/*
 * Pins down the size at which the light is computed and the way colours move through a palette.
 */
import { expect, test } from 'vitest'
import { type AuroraPair, auroraColorsAt, auroraVolumeSize, defaultAuroraLook, hexToLinear } from './auroraLook'

// For 2560 × 1600 the limit of 400,000 texels gives a share of √(400000 / 4096000) = 0.3125, so
// 800 × 500. A quality of 0.1 is raised to 0.25.
test.each([
  [1920, 1080, 0.4, [768, 432]],
  [2560, 1600, 0.4, [800, 500]],
  [400, 800, 0.1, [100, 200]],
  [1, 1, 0.4, [1, 1]],
])('the light of a canvas of %i × %i at quality %f is computed at %j', (width, height, quality, size) => {
  expect(Object.values(auroraVolumeSize(width, height, quality))).toEqual(size)
})

test('the colours travel through the palette and return to its start', () => {
  const palette: AuroraPair[] = [
    ['#000000', '#ffffff'],
    ['#ff0000', '#000000'],
    ['#0000ff', '#00ff00'],
  ]
  const look = { ...defaultAuroraLook, color: '#808080', palette, cycle: 22 }
  // 11 of 22 seconds is half the way, where easing also gives 0.5.
  expect(auroraColorsAt(look, 11)).toEqual({ color: [0.5, 0, 0], highlight: [0.5, 0.5, 0.5] })
  expect(auroraColorsAt(look, 44).color).toEqual([0, 0, 1])
  expect(auroraColorsAt(look, 66)).toEqual(auroraColorsAt(look, 0))
  const [grey] = hexToLinear('#808080')
  // One pair is no palette, so `color` counts.
  expect(auroraColorsAt({ ...look, palette: palette.slice(1, 2) }, 5).highlight[0]).toBeCloseTo(
    grey + 0.85 * (1 - grey),
  )
})
