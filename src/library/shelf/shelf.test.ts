/*
 * Tests the rules behind the shelf as plain functions, without rendering: the order, the filters,
 * the split by grade, reading offline, the subtitle and the grid's measurements. Books are built
 * from their grades alone and numbered by position, so an expected '0 2' means the first and the
 * third grade listed.
 */
import { expect, test } from 'vitest'
import { toBookRecord } from '../data/bookRecords'
import type { OfflineFileEntry } from '../data/offlineFiles'
import { makeBook, makeFile } from '../data/testBooks'
import { isReadableOffline, orderShelf, shelfSubtitle } from '../libraryRules'
import { libraryGridMetrics } from '../tiles/gridMetrics'
import { shelfView } from './shelfView'

const ofGrades = (...grades: number[]) =>
  grades.map((grade, id) => toBookRecord(makeBook({ id, placements: [{ grade_id: grade, grade_number: grade }] })))
/**
 * The default lets a missing list, as from `books?.first`, come out as an empty text.
 */
const ids = (books: readonly { id: string }[] = []) => books.map(book => book.id).join(' ')
const student = { gradeId: 10, gradeNumber: 10, branchId: null, groupId: null, majorId: null }

test('books added from the library come first, then the newest, and unknown ones are left out', () => {
  // '1' leads because it is in the second list. The others follow from the end of the shelf's ids,
  // and 'gone' matches no book.
  expect(ids(orderShelf(ofGrades(1, 1, 1, 1), ['0', '1', 'gone', '2', '3'], ['1']))).toBe('1 3 2 0')
})

test('filters come with the ninth item, and a smaller shelf shows everything', () => {
  // Eight items are one too few for filters, so picking 'handouts' still gives 'all'.
  const contents = { shelf: ofGrades(...Array(8).fill(10)), started: new Set(['2']), handoutCount: 0, student }
  expect(shelfView(contents, 'handouts')).toMatchObject({ filter: 'all', chips: [], books: { title: 'کتاب‌ها' } })

  const larger = { ...contents, handoutCount: 1 }
  expect(shelfView(larger, 'handouts').books).toBeNull()
  const reading = shelfView(larger, 'reading')
  // In the order of the chips: everything, books, handouts and started books.
  expect(reading.chips.map(chip => chip.count)).toEqual([9, 8, 1, 1])
  expect(ids(reading.books?.first)).toBe('2')
})

// The student is in grade 10. Only the first shelf has books both of that grade and of others, so
// only that one is split.
test.each([
  [[11, 10, 11], 'پایهٔ دهم', '1', '0 2'],
  [[11, 11], 'کتاب‌ها', '0 1', ''],
])('a shelf of grades %j is headed %s', (grades, title, first, others) => {
  const { books } = shelfView({ shelf: ofGrades(...grades), started: new Set(), handoutCount: 0, student }, 'all')
  expect([books?.title, ids(books?.first), ids(books?.others)]).toEqual([title, first, others])
})

test('a book is readable offline only with all its volumes', () => {
  const saved = (...files: string[]) => Object.fromEntries(files.map(id => [id, { bookIds: [7] } as OfflineFileEntry]))
  const twoVolumes = toBookRecord(makeBook({ id: 7, resources: [makeFile('a'), makeFile('b')] }))
  expect([isReadableOffline(twoVolumes, saved('a')), isReadableOffline(twoVolumes, saved('a', 'b'))]).toEqual([
    false,
    true,
  ])
  // The saved file 'x' names book 7, so it counts for that book and not for 8.
  expect([7, 8].map(id => isReadableOffline(toBookRecord(makeBook({ id })), saved('x')))).toEqual([true, false])
})

test('the subtitle names only what there is', () => {
  expect([shelfSubtitle(3, 1, 2), shelfSubtitle(0, 2, 0)]).toEqual(['۳ کتاب و ۱ جزوه، ۲ در حال خواندن', '۲ جزوه'])
})

// At 360 px two columns would fit, but three is the minimum: (360 - 20) / 3 is 113, less 14 is 99.
// At 600 px four columns give 142 - 14 = 128, which is capped at 118.
test.each([
  [0, 3, 92],
  [300, 3, 79],
  [360, 3, 99],
  [600, 4, 118],
])('a page of %i px has %i columns of %i px', (width, cols, coverW) => {
  expect(libraryGridMetrics(width)).toEqual({ cols, coverW })
})
