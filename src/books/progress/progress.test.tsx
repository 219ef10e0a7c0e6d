/*
 * Checks reading progress on one small outline of two volumes, partly through pure functions and
 * partly through the hook. In the hook tests an edit writes to localStorage and the next render
 * shows the result, so edits run in `act` and `result.current` is read again afterwards. Reports
 * of read goftars end at a mock, whose answers one test sets.
 */
import { act, renderHook } from '@testing-library/react'
import { beforeEach, expect, test, vi } from 'vitest'
import type { BookRecord } from '@/core/nav/bookRecord'
import { queueReadingComplete } from '@/study/shared/readingComplete'
import { markRangeRead, resumePageIn } from '../store/readCounts'
import type { ReadCounts } from '../store/readingRecords'
import { type BookTopic, buildBookChapters, cleanChapterTitle, wholeVolumes } from './bookChapters'
import { withReadingProgress } from './readingProgress'
import { mostRoundsChapter, readingSummary, readLevels } from './readingSummary'
import { chapterReadTarget } from './readTargets'
import { useBookStudyProgress } from './useBookStudyProgress'

// Vitest moves this call above the imports, so the hook gets the mock when it loads. With no
// answer set it returns undefined, which `reportOnce` takes as a report that was not kept.
vi.mock('@/study/shared/readingComplete', () => ({ queueReadingComplete: vi.fn() }))

// Several tests use the book id 'bio', so counts left by one would change the next.
beforeEach(() => {
  localStorage.clear()
  vi.mocked(queueReadingComplete).mockClear()
})

/**
 * `more` is spread last, so it can replace the label, number and volume set before it.
 */
const topic = (id: string, parentId: string | null, pages: [number, number] | null, more = {}): BookTopic => ({
  ...{ id, parentId, label: id, number: null, resourceId: null },
  ...{ pageStart: pages?.[0] ?? null, pageEnd: pages?.[1] ?? null },
  ...more,
})
/**
 * c1 covers pages 10 to 24 through g1 and g2, while extra has no pages. c2 names no volume and is
 * expected in v1, like the chapter before it; in v2 the pages start again at 1.
 */
const outline = buildBookChapters([
  topic('c1', null, null, { label: 'فصل اول: یاخته', resourceId: 'v1' }),
  topic('g1', 'c1', [10, 14]),
  topic('g2', 'c1', [15, 24], { label: 'گفتار ۲: بافت' }),
  topic('extra', 'c1', null),
  topic('c2', null, [30, 39]),
  topic('c3', null, [1, 9], { resourceId: 'v2', number: 7 }),
])
/**
 * With two volumes, a resource id that is neither of them gets no volume key, and edits for it do
 * nothing.
 */
const book = { id: 'bio', volumes: [{ resourceId: 'v1' }, { resourceId: 'v2' }] } as BookRecord
const open = () => renderHook(() => useBookStudyProgress('bio', outline, book)).result
const range = (from: number, to: number) => Array.from({ length: to - from + 1 }, (_, index) => from + index)

test('an outline becomes chapters that count afresh in each volume', () => {
  expect(
    outline.map(({ idx, title, start, end, total, resourceId, goftars, wholeUnit }) => [
      ...[idx, title, start, end, total, resourceId, wholeUnit ?? false],
      goftars.map(goftar => goftar.title),
    ]),
  ).toEqual([
    [1, 'فصل اول: یاخته', 10, 24, 15, 'v1', false, ['گفتار ۱: g1', 'گفتار ۲: بافت', 'گفتار ۳: extra']],
    [2, 'فصل ۲ — c2', 30, 39, 10, 'v1', true, ['c2']],
    [1, 'فصل ۷ — c3', 1, 9, 9, 'v2', true, ['c3']],
  ])
  // The chapter number is dropped only when a title follows it; a label that is nothing else stays
  // whole.
  expect(['فصل ۲ — یاخته', 'فصل 12: بافت', 'فصل ۳', 'یاخته'].map(cleanChapterTitle)).toEqual([
    ...['یاخته', 'بافت', 'فصل ۳', 'یاخته'],
  ])
})

test('a goftar’s progress is that of its current round', () => {
  // g1 has one finished round, so its pages 10 to 14 need two readings to count: 10 and 11 have
  // them, 2 of 5 or 40 %. Reading goes on at 12, and passes is 0 because 13 and 14 were never
  // read.
  const [chapter] = withReadingProgress(outline, { v1: { 10: 2, 11: 2, 12: 1 } }, { g1: 1 }, ['v1', 'v2'])
  const { rounds, passes, readPages, pct, lastPage, resumePage } = chapter!.goftars[0]!
  expect({ rounds, passes, readPages, pct, lastPage, resumePage }).toEqual({
    ...{ rounds: 1, passes: 0, readPages: 2, pct: 40, lastPage: 11, resumePage: 12 },
  })
  expect(chapterReadTarget(chapter!)).toEqual({ page: 12, resourceId: 'v1', state: 'continue' })
  // Pages 10 and 11 rise to round 2. Page 13 falls from 3 to 1, just below that round, and the
  // unread pages 12 and 14 get no entry.
  expect(markRangeRead({ 10: 1, 13: 3 }, 10, 14, 2, 2)).toEqual({ 10: 2, 11: 2, 13: 1 })
  const counts: ReadCounts[] = [{ 10: 1, 11: 1 }, {}, { 10: 1, 11: 1, 12: 1 }]
  expect(counts.map(read => resumePageIn(read, 10, 12, 1))).toEqual([12, 10, 10])
})

test('a chapter read twice says so, also when one of its lessons has no pages', () => {
  const progress = open()
  // All pages now have 2 readings, but logging round 2 finishes at most the round before it, so
  // rounds is 1.
  act(() => progress.current.logReading(range(10, 24), 2, true, 'v1'))
  expect(progress.current.chapters[0]).toMatchObject({ passes: 2, rounds: 1, pct: 100 })
  expect(mostRoundsChapter(progress.current.chapters)?.rounds).toBe(2)
  // Page 10 falls back to 1 reading, which lowers passes to 1 and leaves 14 of 15 pages in round
  // 2, or 93 %.
  act(() => progress.current.logReading([10], 2, false, 'v1'))
  expect(progress.current.chapters[0]).toMatchObject({ passes: 1, rounds: 1, pct: 93 })
})

test('a book without an outline is read as a whole, from its printed page 1', () => {
  // Printed page 1 is PDF page 3, so 10 of the 12 pages count. Page 3 and pages 4 to 7 make 5 of
  // them.
  const volumes = [{ resourceId: 'v1', pages: 12, printedPageStart: 3 }]
  const plain = { id: 'words', chapters: 0, volumes } as BookRecord
  const { result } = renderHook(() => useBookStudyProgress('words', [], plain, wholeVolumes(plain)))
  const readPages = () => readingSummary(result.current.units)
  expect(readPages()).toMatchObject({ readPages: 0, totalPages: 10 })
  act(() => result.current.studyPage(3, 'v1'))
  act(() => result.current.logReading(range(4, 7), 1, true, 'v1'))
  expect(readPages()).toMatchObject({ readPages: 5, percent: 50 })
  expect(result.current.chapters).toEqual([])
  expect(wholeVolumes({ ...plain, chapters: 4 })).toEqual([])
})

test('marks on pages, lessons and chapters', () => {
  const progress = open()
  const at = (page: number) => progress.current.pageState(page, 'v1')
  // Each entry holds an edit, the page to look at and the count expected there. The order matters:
  // toggling page 10 takes it from 2 to 1 only because `nextRound` has just made round 2 the
  // current one.
  const steps: [() => void, number, number][] = [
    [() => progress.current.togglePageRead(10, 'v1'), 10, 1],
    [() => progress.current.readPageAgain(10, 'v1'), 10, 2],
    [() => progress.current.nextRound('g1'), 10, 2],
    [() => progress.current.togglePageRead(10, 'v1'), 10, 1],
    [() => progress.current.studyPage(11, 'v1'), 11, 2],
    [() => progress.current.previousRound('g1'), 11, 2],
    [() => progress.current.markUnread('g1'), 11, 0],
    [() => progress.current.setPages('g2', 3), 17, 1],
    [() => progress.current.markChapterDone('c1'), 24, 1],
    [() => progress.current.resetChapter('c1'), 24, 0],
    [() => progress.current.studyPage(24, 'unknown'), 24, 0],
  ]
  for (const [step, page, count] of steps) {
    act(step)
    expect(at(page).count).toBe(count)
  }
  expect(localStorage.getItem('study.rounds.bio')).toBeNull()
})

test('a lesson is reported until the device has kept it, when the reader saw most of its pages', async () => {
  const progress = open()
  act(() => progress.current.markDone('c2'))
  // Five of g2's ten pages are studied in the reader, one short of the 6 needed, so marking it
  // done reports nothing yet.
  act(() => {
    for (const page of range(15, 19)) progress.current.studyPage(page, 'v1')
  })
  act(() => progress.current.markDone('g2'))
  expect(queueReadingComplete).not.toHaveBeenCalled()
  // The first answer, false, leaves g2 unknown, so a later change reports it again; after true it
  // is known, and further reading adds no third report.
  vi.mocked(queueReadingComplete).mockResolvedValueOnce(false).mockResolvedValue(true)
  await act(async () => progress.current.studyPage(20, 'v1'))
  for (let times = 0; times < 3; times++) await act(async () => progress.current.readPageAgain(20, 'v1'))
  const report = {
    bookRef: 'bio',
    goftarKey: 'g2',
    label: 'گفتار ۲: بافت، فصل اول: یاخته',
    autoPages: 6,
    totalPages: 10,
  }
  expect(vi.mocked(queueReadingComplete).mock.calls).toEqual([[report], [report]])
})

test('summaries show any reading, in few enough cells', () => {
  const chapters = withReadingProgress(outline, { v1: { 10: 1 } }, {}, ['v1', 'v2'])
  expect(readingSummary(chapters)).toEqual({ totalPages: 34, readPages: 1, percent: 3, chaptersDone: 0 })
  // 50 pages in at most 24 cells make runs of 3, so 17 cells. The runs up to page 9 have level 5,
  // cut to 3.
  expect(readLevels(range(1, 50), page => (page < 10 ? 5 : 0))).toEqual([3, 3, 3, ...Array(14).fill(0)])
})
