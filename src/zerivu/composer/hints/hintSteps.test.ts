/*
 * Checks the plain steps behind the typed hints: choosing a variant, splitting letters and timing
 * pauses.
 */
import { afterEach, expect, test, vi } from 'vitest'
import { fitHints, splitGraphemes, typingPauseMs } from './hintSteps'

afterEach(() => vi.unstubAllGlobals())

test('the longest variant that fits is typed, and a hint that never fits is left out', () => {
  const hints = [['a long hint', 'short'], ['much too long'], ['ok']]
  // Length stands in for width: 'short' has 5 and fits into 6, 'much too long' has 13.
  expect(fitHints(hints, 6, text => text.length)).toEqual(['short', 'ok'])
})

test.each([true, false])('joiners and vowel signs appear with their letter, with a segmenter: %s', hasSegmenter => {
  // Without `Intl.Segmenter` the split takes its fallback loop.
  if (!hasSegmenter) vi.stubGlobal('Intl', {})
  expect(splitGraphemes('می\u200cشهٔ')).toEqual(['م', 'ی\u200c', 'ش', 'هٔ'])
})

test('the typist rests after a mark', () => {
  expect(['؛', ' ', 'م', undefined].map(typingPauseMs)).toEqual([200, 70, 44, 44])
})
