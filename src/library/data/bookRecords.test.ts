/*
 * Checks how catalogue books become the records that the app reads, and how their files are sorted
 * into volumes and shelves. The books and files are built by makeBook and makeFile, so each test
 * names just the fields it is about. The tests go from single fields to volumes, lesson pages, the
 * order of the catalogue and the shelves.
 */
import { expect, test } from 'vitest'
import { bookFilesOf, primaryVolumesOf, toBookRecord, toBookRecords } from './bookRecords'
import { resourceCategoriesOf } from './resourceShelves'
import { makeBook, makeFile } from './testBooks'

// Ids 2 and -6 both get the third spare palette, since the absolute id modulo 4 is 2. The subject
// 'constructor' makes sure that names inherited by every object are not found in the subject
// tables. A cover colour without its shade is passed over for the subject's palette.
test.each([
  [
    { id: 12, slug: '', subject: ' Mathematics ' },
    { id: '12', category: 'ریاضی', sigil: '📐', palette: '#4c1d95' },
  ],
  [
    { id: 2, subject: 'فلسفه ' },
    { category: 'فلسفه', sigil: '📘', palette: '#7c2d12' },
  ],
  [
    { id: -6, subject: 'constructor' },
    { id: '-6', category: 'درسی', palette: '#7c2d12' },
  ],
  [{ id: 1, subject: 'bio', cover_color: '#fff' }, { palette: '#166534' }],
  [{ id: 1, subject: 'bio', cover_color: '#fff', cover_shade: '#000' }, { palette: '#fff' }],
  [{ id: 1, status: null }, { status: 'updating' }],
  [
    { id: 1, chapter_count: 7 },
    { status: 'ready', chapters: 7 },
  ],
  [{ id: 1, slug: 'a b', has_cover: true }, { coverImage: '/api/v1/library/books/a%20b/cover' }],
  [{ id: 1, has_cover: true, cover_version: 'x&y' }, { coverImage: '/api/v1/library/books/1/cover?v=x%26y' }],
])('the record of %o', (book, expected) => {
  // Only the first colour is compared, so a row can name one colour instead of three.
  const { palette, ...record } = toBookRecord(makeBook(book))
  expect({ ...record, palette: palette[0] }).toMatchObject(expected)
})

test('the volumes of a book are those it names, in its order', () => {
  const resources = ['r1', 'r2', 'r3'].map((id, index) => makeFile(id, { page_count: 10 * (index + 1) }))
  const book = makeBook({ id: 1, resources, volumes: ['r2', 'r9', 'r1'] })
  // r9 names no file and is dropped, and r3 is left out because the book does not list it.
  expect(primaryVolumesOf(book).map(({ id }) => id)).toEqual(['r2', 'r1'])
  expect(toBookRecord(book)).toMatchObject({ pages: 30, volumes: [{ label: 'r2', pages: 20 }, { pages: 10 }] })

  // With no primary file there are no volumes, so the first file stands for the book and gives its
  // 10 pages.
  const notes = makeBook({ id: 1, resources: resources.map(file => ({ ...file, role: 'supplement' })) })
  expect(bookFilesOf(notes).map(({ id }) => id)).toEqual(['r1'])
  expect(toBookRecord(notes)).toMatchObject({ pages: 10, volumes: [], kindLabel: 'کتاب درسی' })
})

test('a book tells the pages of its lessons, and one without an outline those from printed page 1 on', () => {
  const resources = ['r1', 'r2'].map(id => makeFile(id, { page_count: 20, printed_page_start: 3 }))
  // Only topics without a parent name a file here, so a lesson has to get r2 from its chapter.
  const topic = (id: string, parent_id: string | null, page_start: number | null, page_end: number | null) => ({
    id,
    label: id,
    parent_id,
    page_start,
    page_end,
    resource_id: parent_id ? null : 'r2',
  })
  const topics = [
    topic('chapter', null, 3, 12),
    topic('lesson', 'chapter', 4, 6),
    topic('next on the same page', 'chapter', 6, 7),
    topic('taught outside', 'chapter', null, null),
    topic('chapter without lessons', null, 13, 14),
  ]
  // The chapter with lessons gives way to them, the lesson without pages is dropped, and the
  // chapter without lessons counts itself. The pages are 20 + 20.
  expect(toBookRecord(makeBook({ id: 1, resources, topics }))).toMatchObject({
    pages: 40,
    lessons: [
      ['r2', 4, 6],
      ['r2', 6, 7],
      ['r2', 13, 14],
    ],
  })
  // Printed page 1 is the third page of each file, so the spans run from 3 to 20.
  expect(toBookRecord(makeBook({ id: 1, resources })).lessons).toEqual([
    ['r1', 3, 20],
    ['r2', 3, 20],
  ])
  // The outline may still name the file that was there before.
  const replaced = makeBook({ id: 1, resources: resources.slice(0, 1), topics: topics.slice(0, 2) })
  // r2 is gone, so the lesson's pages 4 to 6 are counted in the remaining r1.
  expect(toBookRecord(replaced).lessons).toEqual([['r1', 4, 6]])
})

test('the catalogue is ordered by subject, joint books last, then by grade', () => {
  const placement = { grade_id: 110, grade_number: 10 }
  const books = [
    makeBook({ id: 1, subject: 'math', grades: [7, 8] }),
    makeBook({ id: 2, subject: 'math', placements: [placement, placement] }),
    makeBook({ id: 3, subject: 'math', grades: [11] }),
    makeBook({ id: 4, subject: 'math', grades: [9], display_order: 2 }),
    makeBook({ id: 5, subject: 'math', grades: [9], display_order: 1 }),
    makeBook({ id: 6, subject: 'math' }),
    makeBook({ id: 7, label: 'پیانو' }),
  ]
  // Book 7 has no known subject and sorts by its label, which comes before ریاضی. Books 5 and 4
  // share grade 9 and follow their display order, and book 6 has no grade and ends the single
  // ones. Book 2 counts as joint because it has two placements, though both name grade 10.
  expect(toBookRecords(books).map(({ id }) => id)).toEqual(['7', '5', '4', '3', '6', '1', '2'])
})

test('every file beside the volumes stands on one shelf', () => {
  const resources = [
    makeFile('book'),
    makeFile('mine', { role: 'supplement', own: true }),
    makeFile('a', { role: 'supplement', category_id: 'c1' }),
    makeFile('b', { role: 'question_set', category_id: 'c9' }),
  ]
  const shelves = (categories: object[]) =>
    resourceCategoriesOf(makeBook({ id: 1, resources, categories })).map(shelf => [
      shelf.key,
      ...shelf.resources.map(({ id }) => id),
    ])
  // Without categories the role picks the shelf. The primary file and the student's own file stand
  // on neither.
  expect(shelves([])).toEqual([
    ['notes', 'a'],
    ['questions', 'b'],
  ])
  const category = (id: string, sort_order: number) => ({ id, slug: id, label: id, sort_order })
  // Shelves follow sort_order, an empty category is kept, and the unknown c9 falls to the shelf
  // for the rest.
  expect(shelves([category('c2', 2), category('c1', 1)])).toEqual([['c1', 'a'], ['c2'], ['other', 'b']])
})
