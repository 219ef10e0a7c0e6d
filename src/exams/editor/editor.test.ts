/*
 * Checks the pure helpers behind the exam editor: finding a saved exam in the list, changing what
 * a section covers, and building the calendar. Nothing is rendered or fetched, so each test
 * compares plain return values.
 */
import { expect, test } from 'vitest'
import type { CustomExam, MyExamList } from '../data/examRecords'
import { savedExamId } from '../data/useSaveCustomExam'
import { testExam } from '../testExams'
import { examCalendarMonths } from './calendarMonths'
import { changeFirstRange, scopeChanges, toggleUnit } from './sectionScope'

const ownExam = (id: string, title: string) => {
  const exam = testExam(id)
  return { ...exam, program: { ...exam.program, title, custom: true } }
}
const listOf = (...exams: MyExamList['exams']): MyExamList => ({ exams, max: 3, maxCustom: 3 })

test('a new exam is told from an older one with the same title', () => {
  const [older, newer] = [ownExam('older', 'شیمی'), ownExam('newer', 'شیمی')]
  const saved: CustomExam = { title: ' شیمی ', kind: 'school', target_percent: null, sittings: [] }
  // Both titles match once the spaces around the saved one are ignored, so only the ids in the
  // third argument tell the two exams apart.
  expect(savedExamId(saved, listOf(older, newer), ['older'])).toBe('newer')
  expect(savedExamId(saved, listOf(testExam('a'), older), undefined)).toBe('older')
  expect(savedExamId({ ...saved, id: 'older' }, listOf(older, newer), ['older'])).toBe('older')
  expect(savedExamId({ ...saved, title: 'زیست' }, listOf(older), ['older'])).toBeNull()
})

test('correcting the first range of pages keeps the others', () => {
  const others = [{ from: 30, to: 40 }]
  expect(changeFirstRange([{ from: 10, to: 20 }, ...others], { to: 22 })).toEqual([{ from: 10, to: 22 }, ...others])
  expect(changeFirstRange([], { from: 5 })).toEqual([{ from: 5, to: 0 }])
  expect(scopeChanges('pages')).toEqual({ whole_book: false, units: [] })
})

test('chapters are sorted by their number', () => {
  // The new unit is appended and then the whole list is sorted. Numeric collation puts ۲ before
  // ۱۰, where plain text order would put ۱۰ first.
  expect(toggleUnit(['فصل ۱۰', 'بخش اول'], 'فصل ۲')).toEqual(['بخش اول', 'فصل ۲', 'فصل ۱۰'])
  expect(toggleUnit(['فصل ۲'], 'فصل ۲')).toEqual([])
})

test('the calendar begins today, names each month before its year, and leaves no day out', () => {
  const months = examCalendarMonths('2027-03-18')
  expect(months[0]).toEqual({ label: 'اسفند ۱۴۰۵', days: ['2027-03-18', '2027-03-19', '2027-03-20'] })
  expect(months[1]).toMatchObject({ label: 'فروردین ۱۴۰۶', days: { length: 31 } })
  // Today plus 420 days ahead makes 421. The set would come out smaller if a day were repeated.
  expect(new Set(months.flatMap(({ days }) => days)).size).toBe(421)
})
