/*
 * Checks edge cases of the HTML reader's rules: finding anchors again, refusing malformed
 * messages, capping stored data, holding back scripts, placing the menu, stepping the text size
 * and scoping shadow styles. In the tests of endless pages and text size, later expectations build
 * on what earlier calls have stored.
 */
import { expect, test, vi } from 'vitest'
import { writeText } from '@/core/storage/localStore'
import { scopeSelectors } from './agent/scopedStyles'
import { findTextAnchor } from './agent/textAnchor'
import { markStart, seemsEndless } from './frame/endlessPages'
import { readFrameMessage } from './frame/frameProtocol'
import { mergeFrameStorage } from './frame/frameStorage'
import { readHtmlScale, stepHtmlScale } from './htmlScale'
import { placeMenu } from './placeMenu'

// The prefix "gone" makes the search in context fail. With start 7, the quote is then found at 6
// and 12, and 6 is nearer. With start 3, both 0 and 6 are three away, and the earlier one wins.
test.each([
  ['between its old neighbours, even if another is nearer', 'ab .. x ab y', 'x ', 0, 8],
  ['nearest to its old place when the neighbours are gone', 'ab....ab....ab', 'gone', 7, 6],
  ['at the earlier of two equally near places', 'ab....ab', 'gone', 3, 0],
  ['further on when none is before', '....ab', 'gone', 1, 4],
  ['nowhere when its text is gone', 'other', '', 0, undefined],
])('a mark is found %s', (_where, text, prefix, start, found) => {
  expect(findTextAnchor(text, { quote: 'ab', prefix, suffix: '', start })?.start).toBe(found)
})

test.each([
  ['another source', { source: 'other' }],
  ['an old channel', { channel: 'old' }],
  ['an unknown type', { type: 'eval' }],
  ['too long a text', { text: 'x'.repeat(4001) }],
  ['an endless rectangle', { rect: { x: Number.POSITIVE_INFINITY, y: 0, w: 1, h: 1 } }],
  ['a picture that is no PNG', { type: 'captured', dataUrl: 'data:image/svg+xml,<svg/>' }],
])('a message with %s is dropped', (_fault, change) => {
  // The unchanged message has to pass first, so that a null below can only come from the one
  // change.
  const sound = { source: 'velmor-html', channel: 'now', type: 'selection', text: 'x', rect: null }
  expect(readFrameMessage(sound, 'now')).not.toBeNull()
  expect(readFrameMessage({ ...sound, ...change }, 'now')).toBeNull()
})

test("a page's storage keeps to its allowance", () => {
  const changes = { gone: null, kept: 'x'.repeat(200_001), ['k'.repeat(201)]: 'x', added: 'new' }
  expect(mergeFrameStorage({ gone: 'a', kept: 'old' }, changes)).toEqual({ kept: 'old', added: 'new' })

  // Each entry counts 200,001 characters with its key, so nine fit into 2,000,000 and the tenth
  // doesn't. A refused entry still adds to the sum, which is why the small one after it is dropped
  // too.
  const large = Object.fromEntries([...'abcdefghij'].map(key => [key, 'x'.repeat(200_000)]))
  expect(Object.keys(mergeFrameStorage(large, { small: 'x' })).join('')).toBe('abcdefghi')
})

test('a page that has stopped the app opens without scripts once, and after a second time for a day', () => {
  vi.useFakeTimers({ toFake: ['Date'] })
  const opensWithout = (count: number) => Array.from({ length: count }, () => seemsEndless('page'))
  markStart('page')
  // The first call sees one mark, adds a second and returns true. The next sees two and lets the
  // scripts run.
  expect(opensWithout(2)).toEqual([true, false])
  markStart('page')
  expect(opensWithout(3)).toEqual([true, true, true])
  // A mark must be younger than a day to count, so at exactly one day all three have lapsed.
  vi.setSystemTime(Date.now() + 86_400_000)
  expect(opensWithout(1)).toEqual([false])

  markStart('page')()
  expect(opensWithout(1)).toEqual([false])
  markStart('page')
  window.dispatchEvent(new Event('pagehide'))
  expect(opensWithout(1)).toEqual([false])
  vi.useRealTimers()
})

// The numbers agree with a menu 264 wide, centred on the text and kept 8 from the edges: 150 + 50
// - 132 = 68, and at the right 390 - 264 - 8 = 118.
test.each([
  ['above the text', { x: 150, y: 300 }, { left: 68, top: 186 }],
  ['below text at the top, and inside the left edge', { x: 0, y: 20 }, { left: 8, top: 50 }],
  ['inside the right edge', { x: 290, y: 300 }, { left: 118, top: 186 }],
  ['in view when the text has scrolled away', { x: 150, y: -500 }, { left: 68, top: 8 }],
])('the menu stands %s', (_where, corner, position) => {
  expect(placeMenu({ ...corner, w: 100, h: 20 }, { width: 390, height: 600 })).toEqual(position)
})

test('the text size stays on its steps', () => {
  writeText('html-scale:page', '1.3')
  expect(readHtmlScale('page')).toBe(1)
  expect([stepHtmlScale('page', 0.8, -1), stepHtmlScale('page', 2, 1), readHtmlScale('page')]).toEqual([0.8, 2, 2])
})

// The "@" stands for the host's attribute selector, which is filled in below.
test.each([
  ['p, :is(a, b)', '@ p, @ :is(a, b)'],
  [':host > p', '@ > p'],
  [':host(div:not(.a)) p', '@:is(div:not(.a)) p'],
])('a shadow rule for "%s" stays inside its host', (selector, scoped) => {
  expect(scopeSelectors(selector, 2)).toBe(scoped.replaceAll('@', '[data-velmor-host="2"]'))
})
