/*
 * Checks the path from books and handouts to what the explore view shows: `buildExploreRows` makes
 * the rows, `summarizeGrades` and `stagesWithGrades` count and group them, and `rowsInView`
 * filters them. Most of the tests read the shared `rows`, built once for a student of grade 10 and
 * major 2, so a change to the fixtures shifts several expectations. Search and title trimming use
 * books of their own.
 */
import { expect, test } from 'vitest'
import type { StudentPlacement } from '@/onboarding/placement'
import { toBookRecord } from '../data/bookRecords'
import { handoutEntrySchema } from '../data/libraryRecords'
import { makeBook, makeFile } from '../data/testBooks'
import { buildExploreRows, type ExploreRow, exploreRowTitle } from './exploreRows'
import { gradeInView, rowsInView, searchBooks, titleInRow } from './exploreView'
import { stagesWithGrades, summarizeGrades } from './grades'

const place = (grade: number, more = {}) => ({ grade_id: grade, grade_number: grade, ...more })
/**
 * The numeric id is the same for all of them; the expectations tell books apart by slug, which is
 * what the record's `id` holds.
 */
const book = (slug: string, placements: object[], label = slug) =>
  toBookRecord(makeBook({ id: 1, slug, label, placements }))
const handout = (id: string, book_ref: string, grades: number[] = []) =>
  handoutEntrySchema.parse({ resource: makeFile(id), book_id: 1, book_ref, book_label: '', grades })

/**
 * `math` and `logic` belong to two majors, `persian` to two grades without a major, and `atlas`
 * has no placement.
 */
const books = [
  book('bio', [place(10, { major_id: 2 })]),
  book('math', [place(10, { major_id: 1 }), place(10, { major_id: 2 })]),
  book('persian', [place(10), place(11)]),
  book('logic', [place(10, { major_id: 3 }), place(10, { major_id: 1 })]),
  book('bio-11', [place(11, { major_id: 2 })]),
  book('workshop', [place(11, { branch_id: 5 })]),
  book('science', [place(8)]),
  book('atlas', []),
]
/**
 * `cells` follows its book. The ref 'gone' matches no book, so `stray` falls back on its own grade
 * 8 and `lost` has no grade at all.
 */
const handouts = [handout('cells', 'bio'), handout('stray', 'gone', [8]), handout('lost', 'gone')]
const student: StudentPlacement = { gradeId: 10, gradeNumber: 10, branchId: 1, groupId: null, majorId: 2 }
/**
 * Major 3 is left without a name, and so are branches, to bring out the fallback labels.
 */
const names = { major: (id: number) => ({ 1: 'ریاضی و فیزیک', 2: 'علوم تجربی' })[id] }

const rowsFor = (placement: StudentPlacement | null) =>
  buildExploreRows(books, handouts, placement, names, ref => books.find(({ id }) => id === ref) ?? null)
const rows = rowsFor(student)
const contents = (row: ExploreRow) =>
  `${row.key}: ${[...row.books, ...row.handouts.map(entry => entry.resource)].map(({ id }) => id).join(' ')}`

// `persian` shows the split best: its grade 10 placement lands in the student's row m2-g10, while
// its grade 11 placement stays in all-g11.
test('the student’s row holds all that they are taught, and their track leads the others', () => {
  expect(rows.map(contents)).toEqual([
    'm2-g10: bio math persian cells',
    'm2-g11: bio-11',
    'm1-g10: math logic',
    'm3-g10: logic',
    'b5-g11: workshop',
    'all-g8: science stray',
    'all-g11: persian',
    'other-gx: atlas lost',
  ])
  expect(rows.filter(row => row.mine).map(row => row.track.short)).toEqual(['تجربی'])
  expect(rows.slice(3).map(exploreRowTitle)).toEqual([
    'رشته‌ای دیگر',
    'دروس مشترک',
    'کتاب‌های پایهٔ هشتم',
    'دروس عمومی همهٔ رشته‌ها',
    'کتاب‌های دیگر',
  ])
  // With no major, the student's own track is the one shared by all majors.
  const withoutMajor = rowsFor({ ...student, gradeId: 8, gradeNumber: 8, majorId: null })
  expect(withoutMajor[0]).toMatchObject({ key: 'all-g8', mine: true })
})

// The lead already holds `math`, so m1-g10 keeps `logic`, and m3-g10 is then empty and drops out.
// Picking track m1 skips that removal.
test.each([
  ['no book shows twice', {}, 'm2-g10', ['m1-g10: logic']],
  ['a track shows all its books', { track: 'm1' }, 'm2-g10', ['m1-g10: math logic']],
  ['a track that the grade lacks filters nothing', { track: 'b5' }, 'm2-g10', ['m1-g10: logic']],
  ['handouts alone have no lead row', { handoutsOnly: true, track: 'm1' }, undefined, ['m2-g10: cells']],
])('%s', (_, filter, lead, shown) => {
  const view = rowsInView(rows, { grade: 10, handoutsOnly: false, track: null, ...filter })
  expect(view.lead?.key).toBe(lead)
  expect(view.shown.map(contents)).toEqual(shown)
})

// Grade 10 has `math` and `logic` in two rows apiece, yet counts 4 books.
test('grades count each book once, and a grade without rows is never in view', () => {
  const infos = summarizeGrades(rows)
  expect(infos).toEqual([
    { key: 11, books: 3, handouts: 0, mine: false },
    { key: 10, books: 4, handouts: 1, mine: true },
    { key: 8, books: 1, handouts: 1, mine: false },
    { key: 'other', books: 1, handouts: 1, mine: false },
  ])
  expect(stagesWithGrades(infos).map(stage => [stage.key, stage.grades.length])).toEqual([
    ['high', 2],
    ['middle', 1],
  ])
  // Grade 3 has no rows, so the student's grade 10 is taken; with neither pick nor own grade
  // listed, the first entry, 11, is.
  expect(
    [gradeInView(infos, 8, 10), gradeInView(infos, 3, 10), gradeInView(infos, null, 1)].map(info => info?.key),
  ).toEqual([8, 10, 11])
})

test('a search finds a book by its grade, and with Arabic letters or without the non-joiner', () => {
  const all = [book('a', [place(7)], 'زیست‌شناسی کاربردی'), book('b', [place(8)], 'ریاضی')]
  const find = (query: string) => searchBooks(all, query).map(({ id }) => id)
  // The first query has the Arabic yeh and kaf, and the second matches through the placement in
  // grade 8.
  expect([find('ز\u064aست\u0634ناس\u064a \u0643ار'), find('هشتم'), find('شیمی')]).toEqual([['a'], ['b'], []])
})

test.each([
  ['ریاضی دهم', 10, 'ریاضی'],
  ['ریاضی یازدهم', 10, 'ریاضی یازدهم'],
  ['جغرافیای دهم', 10, 'جغرافیا'],
  ['هندسهٔ دهم', 10, 'هندسه'],
  ['شبکه‌های رایانه‌ای دهم', 10, 'شبکه‌های رایانه‌ای'],
  ['دهم', 10, 'دهم'],
  ['ریاضی دهم', null, 'ریاضی دهم'],
])('%s in a row of grade %s is titled %s', (title, grade, shown) => {
  expect(titleInRow(book('a', [], title), grade)).toBe(shown)
})
