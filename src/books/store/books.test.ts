import { describe, expect, test } from 'vitest'
import type { BookPlacement, BookRecord } from '@/core/nav/bookRecord'
import {
  bookFitsPlacement,
  gradeName,
  groupChaptersByVolume,
  matchesQuery,
  outlineLabel,
  parseChapterPlace,
  parseReaderQuery,
} from './bookLookup'
import { bookVolumes, pdfPageInVolume, printedPageInVolume, toPdfPage, toPrintedPage, volumeLabel } from './volumes'

const book = {
  printedPageStart: 5,
  volumes: [
    { resourceId: 'v1', label: 'جلد ۱', printedPageStart: 9 },
    { resourceId: 'v2', label: 'جلد ۲', printedPageStart: null },
  ],
} as BookRecord

test('printed pages', () => {
  expect([toPrintedPage(3, 5), toPrintedPage(7, 5), toPdfPage(3, 5), toPrintedPage(7, 1)]).toEqual([null, 3, 7, 7])
  expect(['v1', 'v2', null].map(volume => printedPageInVolume(book, volume, 20))).toEqual([12, 20, 16])
  expect(pdfPageInVolume(book, 'v1', 12)).toBe(20)
  expect([volumeLabel(book, 'v2'), volumeLabel({ volumes: book.volumes!.slice(1) }, 'v2')]).toEqual(['جلد ۲', null])
})

test.each([
  ['زيست شناسي', true],
  ['زیستشناسی', true],
  ['زیست\u200cشناسی', true],
  ['كيمياي زیست', false],
  ['   ', true],
])('the query "%s" finds a Persian title: %s', (query, found) => {
  expect(matchesQuery('زیست شناسی و کیمیا', query)).toBe(found)
})

describe('a book for a branch of grade ten', () => {
  const place = { gradeId: 10, gradeNumber: 10, branchId: 2, groupId: null, majorId: 1 } as BookPlacement
  test.each([
    ['the same major', {}, true],
    ['another major, by their group', { majorId: 2, groupId: 4 }, true],
    ['another major without a group', { majorId: 2 }, false],
    ['another branch', { majorId: 2, groupId: 4, branchId: 3 }, false],
    ['another grade', { gradeId: 11 }, false],
  ])('for a student of %s', (_, student, fits) => {
    expect(bookFitsPlacement({ placements: [place] }, { ...place, ...student })).toBe(fits)
  })
})

test('small texts', () => {
  expect([0, 10, 13].map(gradeName)).toEqual(['', 'دهم', '13'])
  expect(['فصل ۱: یاخته: بافت', 'فصل ۲ — بافت'].map(outlineLabel)).toEqual(['فصل ۱ • یاخته: بافت', 'فصل ۲ • بافت'])
  expect(parseChapterPlace('فصل ۳، گفتار۲')).toEqual({ chapterNumber: '۳', section: 'گفتار ۲' })
  expect([parseReaderQuery('?r=%20v1&p=12'), parseReaderQuery('p=2.5')]).toEqual([
    { resourceId: 'v1', page: 12 },
    { resourceId: null, page: null },
  ])
})

test('chapters of no known volume stand in the first', () => {
  const items = [{ resourceId: 'v2' }, { resourceId: 'gone' }]
  const groups = groupChaptersByVolume(items, bookVolumes(book))
  expect(groups.map(({ volume, items }) => [volume?.resourceId, items])).toEqual([
    ['v1', [items[1]]],
    ['v2', [items[0]]],
  ])
})
