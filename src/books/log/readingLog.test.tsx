import { expect, test } from 'vitest'
import { type BookTopic, buildBookChapters } from '../progress/bookChapters'
import { withReadingProgress } from '../progress/readingProgress'
import { goftarEdits, goftarSummary, startChapter, startDraft } from './readingLog'

const topic = (id: string, parentId: string | null, pageStart: number | null, pageEnd: number | null): BookTopic => ({
  id,
  label: id,
  number: null,
  parentId,
  pageStart,
  pageEnd,
  resourceId: null,
})

// Goftars a and b share page 14, b shares page 18 with the next chapter, and c has no pages.
const outline = buildBookChapters([
  topic('one', null, 10, 18),
  topic('a', 'one', 10, 14),
  topic('b', 'one', 14, 18),
  topic('c', 'one', null, null),
  topic('two', null, 18, 20),
])

const span = (from: number, to: number) => Array.from({ length: to - from + 1 }, (_, index) => from + index)

function bookWith(readPages: number[]) {
  const counts = Object.fromEntries(readPages.map(page => [page, 1]))
  const chapters = withReadingProgress(outline, { '': counts }, {}, [])
  return { chapters, chapter: chapters[0]!, count: (page: number) => counts[page] ?? 0 }
}

test.each([
  ['nothing read', [], { chapterId: 'one', round: 1, ticked: [], range: [10, 14] }],
  ['a goftar and a bit', span(10, 15), { chapterId: 'one', round: 1, ticked: ['a'], range: [16, 18] }],
  ['a whole chapter', span(10, 18), { chapterId: 'two', round: 1, ticked: [], range: [19, 20] }],
  ['the whole book', span(10, 20), { chapterId: 'one', round: 2, ticked: [], range: [10, 14] }],
])('the log starts where reading goes on: %s', (_, read, draft) => {
  const { chapters, count } = bookWith(read)
  expect(startDraft(startChapter(chapters, null)!, count)).toMatchObject(draft)
})

test.each([
  ['keeps the page shared with a ticked goftar', span(10, 18), ['a'], [], span(15, 18)],
  ['keeps the page shared with a read goftar of the next chapter', span(10, 20), ['a'], [], span(15, 17)],
  [
    'keeps the page shared with a goftar that is ticked in the same go',
    span(10, 14),
    ['b'],
    span(14, 18),
    span(10, 13),
  ],
])('taking a goftar back %s', (_, before, ticked, read, unread) => {
  const { chapters, chapter, count } = bookWith(before)
  const draft = { ...startDraft(chapter, count), round: 1, ticked }
  expect(goftarEdits(chapters, chapter, draft, count)).toEqual({ read, unread })
})

test.each([
  [['a'], 'چیزی عوض نشده', 'در دور ۱ ثبت می‌شود', 'خوندم', false],
  [['a', 'b', 'c'], '۲ گفتار، ۵ صفحه', 'در دور ۱ ثبت می‌شود', 'خوندم', true],
  [[], '۱ گفتار برداشته می‌شود', 'در دور ۱ ثبت می‌شود', 'ثبت', true],
  [['b'], '۱ گفتار، ۵ صفحه', 'و ۱ گفتار برداشته می‌شود', 'ثبت', true],
])('with the first goftar read, ticking %j is summed up', (ticked, first, second, button, canSave) => {
  const { chapter, count } = bookWith(span(10, 14))
  const summary = goftarSummary(chapter, { ...startDraft(chapter, count), ticked }, count)
  expect(summary).toEqual({ first, second, button, canSave })
})
