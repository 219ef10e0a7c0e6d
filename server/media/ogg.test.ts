import { expect, test } from 'vitest'
import { oggSeconds, readMediaFile } from './mediaFiles'
import { oggPages } from './ogg'

test('a track lasts some minutes, and its pages follow each other to the end', () => {
  const track = readMediaFile('baran-shishe.ogg')
  expect(oggSeconds(track)).toBeGreaterThan(4 * 60)
  const pages = oggPages(track)
  expect(pages.map(page => page.readUInt32LE(18))).toEqual(pages.map((_, index) => index))
  const seconds = pages.map(page => Number(page.readBigInt64LE(6)) / 48_000)
  expect(seconds.toSorted((a, b) => a - b)).toEqual(seconds)
  expect(pages.flatMap((page, index) => (page[5] ? [[index, page[5]]] : []))).toEqual([
    [0, 2],
    [pages.length - 1, 4],
  ])
})
