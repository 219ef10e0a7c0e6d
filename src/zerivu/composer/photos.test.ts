/*
 * Checks how a photo is scaled, labelled and measured before it is sent. The helpers under test
 * take plain numbers and strings, so no browser picture is needed.
 */
import { expect, test } from 'vitest'
import { estimateDataUrlBytes, photoLabel, photoSize, photoSizeText } from './photos'

test.each([
  [4000, 3000, 1600, 1200],
  [3200, 1000, 1600, 500],
  [1200, 800, 1200, 800],
  [20_000, 4, 1600, 1],
])('a photo of %i × %i is sent as %i × %i', (width, height, toWidth, toHeight) => {
  expect(photoSize(width, height)).toEqual({ width: toWidth, height: toHeight })
})

test('a capture of a page is named after its page', () => {
  const label = (filename: string, page?: number | null) => photoLabel({ filename }, page)
  expect(label('x-page-12.jpg')).toBe('برش صفحهٔ ۱۲')
  // The digits must be followed directly by a dot, so "-page-12-capture" gives no page. An
  // explicit null, as below, also skips the reading of the name.
  expect(label('x-page-12-capture.jpg')).toBe('عکس سؤال')
  expect(label('x-page-12.jpg', null)).toBe('عکس سؤال')
  expect(label('photo.jpg', 7)).toBe('برش صفحهٔ ۷')
})

test('the size of a photo is that of its picture, not of its address', () => {
  const sizeOf = (letters: number) =>
    photoSizeText(estimateDataUrlBytes(`data:image/png;base64,${'A'.repeat(letters)}`))
  expect(sizeOf(4_000_000)).toBe('۲.۹ مگابایت')
  expect(sizeOf(100)).toBe('۱ کیلوبایت')
})
