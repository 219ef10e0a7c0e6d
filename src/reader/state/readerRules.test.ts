/*
 * Checks the rules of the reader that are plain functions, with no rendering: tool and panel
 * state, restyling of marks, page pairing, printed page numbers, the outline and the region of a
 * capture. The cases share no mutable state, so each can run alone. The two volumes declared
 * midway serve both the numbering and the outline tests, and their different first printed pages
 * make a mix-up of volumes show.
 */
import { expect, test } from 'vitest'
import { buildBookChapters } from '@/books/progress/bookChapters'
import type { BookVolume } from '@/core/nav/bookRecord'
import { toPageCapture } from '../capture/toPageCapture'
import { printedPageLabels } from './printedPages'
import { buildReaderOutline, locateInOutline } from './readerOutline'
import { initialReaderState, type ReaderAction, type ReaderState, readerReducer } from './readerState'
import { type SpreadGrouping, spreadPages, turnedPage } from './spread'
import { changedControls, restylePatch, type ToolStyle } from './toolStyle'

// Each case gives a name, the actions in order and the part of the state that must result. In the
// colour case, taking a writing tool swaps amber for ink, which becomes sky. Highlight swaps back
// to amber, which becomes rose. The pen brings sky back, and putting it away swaps once more,
// which leaves rose in use and sky as the other.
test.each<[string, ReaderAction[], Partial<ReaderState>]>([
  [
    'a second tap puts a tool away',
    [
      { type: 'setTool', tool: 'ink' },
      { type: 'setTool', tool: 'ink' },
    ],
    { tool: 'read' },
  ],
  ['a pen begins in dark ink', [{ type: 'setTool', tool: 'ink' }], { color: 'ink' }],
  [
    'writing and marking each keep their colour',
    [
      { type: 'setTool', tool: 'freeText' },
      { type: 'setColor', color: 'sky' },
      { type: 'setTool', tool: 'highlight' },
      { type: 'setColor', color: 'rose' },
      { type: 'setTool', tool: 'ink' },
      { type: 'resetTool' },
    ],
    { color: 'rose', otherColor: 'sky' },
  ],
  [
    'another tab keeps the side panel open',
    [{ type: 'toggleSidebar' }, { type: 'toggleSidebar', tab: 'bookmarks' }],
    { sidebarOpen: true, sidebarTab: 'bookmarks' },
  ],
  [
    'the same tab closes it',
    [{ type: 'toggleSidebar' }, { type: 'toggleSidebar', tab: 'outline' }],
    { sidebarOpen: false },
  ],
  [
    'focus mode closes all panels',
    [{ type: 'toggleSidebar' }, { type: 'toggleNotes' }, { type: 'toggleSearch' }, { type: 'toggleImmersive' }],
    { immersive: true, sidebarOpen: false, notesOpen: false, searchOpen: false },
  ],
])('%s', (_, actions, expected) => {
  // The fields that a case doesn't name are not compared.
  expect(actions.reduce(readerReducer, initialReaderState())).toMatchObject(expected)
})

test('restyling changes only what the student changed, and nothing that is so already', () => {
  const before: ToolStyle = { color: 'sky', fill: null, strokeWidth: 4, fontSize: 14 }
  // The mark's `color` is its fill. It is written in small letters on purpose, since the palette
  // has capitals and the emerald case below must still see the two as equal.
  const mark = { strokeColor: '#FB7185', color: '#34d399', strokeWidth: 2 }
  const patch = (tool: 'square' | 'inkHighlighter', change: Partial<ToolStyle>) => {
    const after = { ...before, ...change }
    // The patch depends on the difference between the two styles, so a mark that differs from the
    // toolbar elsewhere keeps those values. Here the mark's width of 2 survives although the
    // toolbar says 4.
    return restylePatch(tool, mark, after, changedControls(before, after))
  }
  expect(patch('square', { fill: 'amber' })).toEqual({ color: '#FBBF24' })
  expect(patch('square', { fill: 'emerald' })).toBeNull()
  // A square has no text, so a new font size leaves nothing to change.
  expect(patch('square', { fontSize: 24 })).toBeNull()
  expect(patch('inkHighlighter', { strokeWidth: 10 })).toEqual({ strokeWidth: 30 })
})

// The columns are the pairing, the page, the pages shown, and the targets of turning back and on.
// With "even", page 1 stands alone and pairs start at 2, so page 3 shows 2 and 3, and turns to 1
// or 4. With "odd", pairs start at 1. At either end the turn stays within pages 1 to 10.
test.each<[SpreadGrouping, number, number[], number, number]>([
  ['none', 5, [5], 4, 6],
  ['even', 1, [1], 1, 2],
  ['even', 3, [2, 3], 1, 4],
  ['even', 10, [10], 8, 10],
  ['odd', 4, [3, 4], 1, 5],
  ['odd', 9, [9, 10], 7, 10],
])('paired "%s", page %i of 10 is shown as %j and turns to %i or %i', (grouping, page, shown, previous, next) => {
  expect(spreadPages(page, grouping, 10)).toEqual(shown)
  expect([turnedPage(page, -1, grouping, 10), turnedPage(page, 1, grouping, 10)]).toEqual([previous, next])
})

/**
 * File page 5 of the first volume and file page 3 of the second carry printed page 1.
 */
const volumes = [
  { resourceId: 'one', label: 'جلد یک', pages: 40, printedPageStart: 5 },
  { resourceId: 'two', label: 'جلد دو', pages: 60, printedPageStart: 3 },
] as BookVolume[]

test('each volume numbers its pages from its own printed page 1', () => {
  // The second volume is the open one, so file page 14 is printed page 14 - 3 + 1 = 12, and page 2
  // has no printed number. An unknown volume falls back to the open one, where file page 5 reads
  // as 3, while in the first volume it reads as 1.
  const open = printedPageLabels(3, volumes, 'two')
  expect([open.label(2), open.label(3), open.input(14), open.pdf(1)]).toEqual(['—', '۱', '12', 3])
  expect(open.named(4)).toBe('جلد دو — ص ۲')
  // A note without a volume is one of the first.
  expect([open.of('one').label(5), open.of(null).label(5), open.of('gone').label(5)]).toEqual(['۱', '۱', '۳'])
})

test('a page is found in the chapter and lesson of its own volume', () => {
  // Chapter a has no pages of its own, so its span must come from its lessons, 5 to 20. Chapter b
  // has a start but neither an end nor lessons, so it must run to page 60, the last of its volume.
  const topic = { number: null, parentId: null, pageStart: null, pageEnd: null }
  const chapters = buildBookChapters([
    { ...topic, id: 'a', label: 'فصل ۱: زمین', resourceId: 'one' },
    { ...topic, id: 'a1', parentId: 'a', label: 'خاک', pageStart: 5, pageEnd: 9, resourceId: 'one' },
    { ...topic, id: 'a2', parentId: 'a', label: 'آب', pageStart: 10, pageEnd: 20, resourceId: 'one' },
    { ...topic, id: 'b', label: 'فصل ۱: ماه', pageStart: 3, resourceId: 'two' },
  ])
  const outline = buildReaderOutline({ id: 'sky', pages: 100, volumes }, chapters)
  // Both chapters have number 1, and the volume's part in the id is what keeps them apart.
  expect(locateInOutline(outline, 12, 'one')).toMatchObject({
    chapter: { id: 'sky-v1-c1', shortTitle: 'فصل ۱', name: 'زمین', page: 5, endPage: 20 },
    goftar: { id: 'sky-v1-c1-g2', name: 'آب' },
  })
  expect(locateInOutline(outline, 12, 'two')).toMatchObject({
    chapter: { id: 'sky-v2-c1', endPage: 60 },
    goftar: undefined,
  })
  // The pages before the first lesson and after the last one belong to their neighbour.
  expect([1, 30].map(page => locateInOutline(outline, page, 'one').goftar?.name)).toEqual(['خاک', 'آب'])
})

test("a capture's box is top, left, bottom and right in thousandths of the page", () => {
  const size = { width: 400, height: 800 }
  const regionOf = (x: number, y: number, width: number, height: number, rotation = 0) =>
    toPageCapture(new Blob(), 7, { origin: { x, y }, size: { width, height } }, { size, rotation }).region
  // The left edge is 40 / 400 = 100 thousandths and the top is 200 / 800 = 250. The far edges are
  // 600 / 800 = 750 and 240 / 400 = 600.
  expect(regionOf(40, 200, 200, 400)).toEqual({ filePage: 7, box: [250, 100, 750, 600] })
  // An area that runs over the page is cut to its edges, so the left -10 becomes 0, and the bottom
  // and right become 1000.
  expect(regionOf(-10, 400, 900, 900)?.box).toEqual([500, 0, 1000, 1000])
  // A height of 0.1 is about an eighth of a thousandth of the page, too thin to give a box.
  expect(regionOf(40, 200, 200, 0.1)).toBeUndefined()
  expect(regionOf(40, 200, 200, 400, 1)).toBeUndefined()
})
