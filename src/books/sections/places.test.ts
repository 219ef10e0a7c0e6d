/*
 * Checks how pages, notes, highlights and materials are placed in a book of two volumes. One book
 * and one outline are shared by the tests, which compare the texts and the order that the view
 * helpers produce from them.
 */
import { expect, test } from 'vitest'
import { toBookRecord } from '@/library/data/bookRecords'
import { makeBook, makeFile } from '@/library/data/testBooks'
import type { PageMark } from '@/study/marks/pageMark'
import { continueTexts } from '../page/bookPageView'
import { buildBookChapters } from '../progress/bookChapters'
import { toShelfResource } from './bookResources'
import { groupMaterials } from './materials/materialsView'
import { entryPlaces } from './mine/entryPlaces'

// Both volumes have a PDF page 12, in different chapters and with different printed numbers.
const book = toBookRecord(
  makeBook({
    id: 1,
    resources: [
      { ...makeFile('v1'), volume_label: 'A', printed_page_start: 3 },
      { ...makeFile('v2'), volume_label: 'B', printed_page_start: 5 },
    ],
  }),
)
/**
 * The columns are id, parent, volume file, first page and last page, counted in PDF pages. g1 is a
 * goftar within c1, and the pages before 3 in v1 and before 5 in v2 belong to no chapter.
 */
const rows = [
  ['c1', null, 'v1', 3, 20],
  ['g1', 'c1', 'v1', 3, 20],
  ['c2', null, 'v2', 5, 10],
  ['c3', null, 'v2', 11, 20],
] as const
const chapters = buildBookChapters(
  rows.map(([id, parentId, resourceId, pageStart, pageEnd]) => ({
    id,
    label: id,
    number: null,
    parentId,
    resourceId,
    pageStart,
    pageEnd,
  })),
)

// PDF page 12 of v2 falls in c3, the second chapter of that volume, and is printed as 12 - 5 + 1 =
// 8. Without a resource id the first volume counts, which gives 12 - 3 + 1 = 10.
test.each([
  ['v2', 12, 'B، فصل ۲، صفحهٔ ۸'],
  [null, 12, 'A، فصل ۱، صفحهٔ ۱۰'],
  ['v2', 2, 'B، صفحهٔ —'],
])('the read button names the chapter and printed page of %s, page %d', (resourceId, page, line) => {
  expect(continueTexts(book, { chapters, units: chapters }, { resourceId, page, furthest: page }, 0).line).toBe(line)
})

// Page 2 of v2 comes before its first chapter and its printed numbering, so the label is null and
// the PDF page number itself is expected, unlike the dash on the read button.
test.each([
  [{ page: 12, resourceId: 'v2' }, ['v2', 'B، فصل ۲', '۸']],
  [{ page: 12 }, ['v1', 'A، فصل ۱', '۱۰']],
  [{ page: 2, resourceId: 'v2' }, ['v2', null, '۲']],
  [{ page: null }, [null, 'کل کتاب', null]],
])('a note at %j is placed in its own volume', (note, place) => {
  const { volumeOf, chapterLabelOf, printedPageOf } = entryPlaces(book, chapters, 'v1')
  expect([volumeOf(note), chapterLabelOf(note), printedPageOf(note)]).toEqual(place)
})

test('highlights follow the volumes, other files come last, and drawings and attachments are left out', () => {
  const mark = (resourceId: string, page: number, kind = 'highlight') => ({ resourceId, page, kind }) as PageMark
  const marks = [
    mark('handout', 1),
    mark('v2', 2),
    mark('v1', 9),
    mark('v1', 4),
    mark('v1', 1, 'ink'),
    mark('asset:x', 1),
  ]
  const listed = entryPlaces(book, chapters, 'v1').highlightsOf(marks)
  // The handout comes last although its mark is on page 1, because the file's place is compared
  // before the page.
  expect(listed).toEqual([mark('v1', 4), mark('v1', 9), mark('v2', 2), mark('handout', 1)])
})

test('materials are grouped in outline order, and only real goftars label them', () => {
  const fileOn = (topic_id: string | null) =>
    makeBook({ id: 2, resources: [makeFile('f', { topic_id })] }).resources[0]!
  // "gone" is not in the outline, so it ends up in the book group beside the file without a topic.
  // c3 is listed before c1 here to show that the outline sets the order of the groups.
  const items = ['gone', 'c3', 'g1', null, 'c1'].map(topic_id => toShelfResource(fileOn(topic_id), undefined))
  const groups = groupMaterials(items, chapters).map(({ key, items }) => [key, items.map(({ place }) => place)])
  expect(groups).toEqual([
    ['c1', ['گفتار ۱: g1', null]],
    ['c3', [null]],
    ['book', [null, null]],
  ])
})
