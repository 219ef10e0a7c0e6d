/*
 * Checks that glyphs placed on a page come out as text in reading order, and that a search finds
 * words across spelling variants. The order tests build glyphs by hand and compare the whole text
 * of readingOrder. The search tests fold a text, look up a query and cut the hits out of the
 * unfolded text, so they check positions too.
 */
import { expect, test } from 'vitest'
import { findInText, foldText } from './findInText'
import type { Glyph } from './glyph'
import { readingOrder } from './readingOrder'

/** Lays shapes out from left to right, as a file may store them. The letters of one shape share a place. */
function drawn(shapes: string[]): Glyph[] {
  // Neighbouring shapes touch, so no space is seen between them. An empty shape leaves 6 units at
  // font size 10, a gap of 0.6, which is far above the 0.12 that makes a space.
  const place = (x: number) => ({ x, y: 20, left: x, right: x + 6, top: 10, bottom: 24, fontSize: 10 })
  return shapes.flatMap((shape, index) =>
    // An empty shape is a gap for which the file stores no space.
    [...shape].map(text => ({ ...place(6 * index), text, isUpright: true, line: 0 })),
  )
}

const fromLeft = (word: string) => [...word].reverse()

test.each([
  ['words parted only by a gap', [...fromLeft('سبز'), '', ...fromLeft('برگ')], 'برگ سبز'],
  ['a lam-alef stored backwards', ['م', 'ال', 'س'], 'سلام'],
  ['a lam-alef stored forwards', ['م', 'لا', 'س'], 'سلام'],
  [
    'a number and a Latin phrase',
    [...'DNA helix', ' ', 'و', ' ', ...'۱۲٫۵', ' ', ...fromLeft('عدد')],
    'عدد ۱۲٫۵ و DNA helix',
  ],
  ['mirrored brackets', ['(', ...fromLeft('سلول'), ')', ' ', ...fromLeft('یاخته')], 'یاخته (سلول)'],
])('a line with %s is read as it was written', (_, shapes, text) => {
  expect(readingOrder(drawn(shapes)).text).toBe(`${text}\n`)
})

test('a vowel mark stays in its line, also if the file stores it before the letters', () => {
  const [tanvin, ...letters] = drawn(['\u064b', ...fromLeft('بعدا')])
  // The mark moves over the alef at x 6, the last letter read. The shift of 20 exceeds a vowel
  // mark's tolerance of 10, so the mark opens the second line.
  const nextLine = [{ ...tanvin!, x: 6 }, ...letters].map(glyph => ({ ...glyph, y: glyph.y + 20 }))
  expect(readingOrder([...drawn(fromLeft('سبز')), ...nextLine]).text).toBe('سبز\nبعدا\u064b\n')
})

// An empty list expects no hit. The query "[.*" would throw if it were compiled as a regular
// expression.
test.each([
  ['Arabic yeh and kaf', 'در \u064a\u0643 روز', 'یک', ['\u064a\u0643']],
  ['presentation forms', 'ب \ufeb3\ufefc\ufee1', 'سلام', ['\ufeb3\ufefc\ufee1']],
  ['vowels and stretching', 'ک\u0650ت\u0640اب', 'کتاب', ['ک\u0650ت\u0640اب']],
  ['digits of any script', '2014 و ٢٠١٤', '۲۰۱۴', ['2014', '٢٠١٤']],
  ['any or no joint', 'می رود، می\u200cرود، میرود', 'میرود', ['می رود', 'می\u200cرود', 'میرود']],
  ['a line end', 'دستگاه\nعصبی', 'دستگاه عصبی', ['دستگاه\nعصبی']],
  ['the ends of two words', 'کار بزرگ', 'رب', []],
  ['a few unnamed letters', 'فارس\ufffd \ufffd\ufffd\ufffdس\ufffd', 'فارسی', ['فارس\ufffd']],
  ['signs of a pattern', 'a+b', '[.*', []],
])('searching across %s', (_, text, query, hits) => {
  // Both ends of a hit are inclusive, hence the + 1.
  expect(findInText(foldText(text), query).map(([first, last]) => text.slice(first, last + 1))).toEqual(hits)
})
