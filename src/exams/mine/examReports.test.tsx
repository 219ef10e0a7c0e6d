/*
 * Checks the rules around passed sittings: which report is asked after, which sitting comes next,
 * when a notice is due and how a stored list ages. `testExam` numbers its sittings from 1, so
 * `a-3` is the third entry of the array given to it.
 */
import { beforeEach, expect, test } from 'vitest'
import { countDownExams, examsToPrepare, skipTodaysSitting } from '../followedExams'
import { testExam } from '../testExams'
import { answerExamReport, buildExamReportNotices, readExamReportAnswers, waitingExamReports } from './examReports'

// Answers are kept in localStorage, so those of one test would otherwise leak into the next.
beforeEach(() => localStorage.clear())

test('only the latest sitting of the last days is asked after, once, and only if the exam was chosen by then', () => {
  const exam = testExam(
    'a',
    [-4, -3, -1, 2].map(days_left => ({ day: '2027-01-01', days_left })),
  )
  const ask = (answered: string[]) => waitingExamReports([exam], answered).map(({ sitting }) => sitting.id)
  expect(ask([])).toEqual(['a-3'])
  // The sitting was on 1 January and the exam was chosen on the 2nd, so it is not the student's
  // own.
  expect(waitingExamReports([{ ...exam, since: '2027-01-02' }], [])).toEqual([])
  // Once `a-3` is answered, `a-2` does not step in, although three days ago is still recent
  // enough.
  expect(ask(answerExamReport([], 'a-3'))).toEqual([])
  // Each call passes an empty `known`, so the earlier ids can only come from storage. The oldest
  // drop out, which leaves `b-5` to `b-24`.
  for (let index = 0; index < 25; index++) answerExamReport([], `b-${index}`)
  expect(readExamReportAnswers()).toHaveLength(20)
  expect(readExamReportAnswers().at(-1)).toBe('b-24')
})

test('on the day of a sitting the student prepares for the next one, whose pace is not known', () => {
  const exam = { ...testExam('a', [{ days_left: 0 }, { days_left: 20 }, { days_left: 9 }]), pace: 'behind' as const }
  expect(skipTodaysSitting({ ...exam, next_id: 'a-1' })).toMatchObject({ next_id: 'a-3', pace: null })
  expect(skipTodaysSitting({ ...exam, next_id: 'a-3' })).toMatchObject({ next_id: 'a-3', pace: 'behind' })
  // The device's list no longer names a next sitting once that has passed.
  expect(skipTodaysSitting(exam).next_id).toBe('a-3')
  // The ids go b, d, c for 0, -1 and 4 days left. Only c still has a day ahead, and its 4 days put
  // it before the 9 of `a-3`.
  const [last, over, other] = [0, -1, 4].map((days_left, index) => testExam('bdc'[index]!, [{ days_left }]))
  const toPrepare = examsToPrepare([last!, over!, { ...exam, next_id: 'a-1' }, other!])
  expect(toPrepare.map(({ next_id, program }) => next_id ?? program.id)).toEqual(['c', 'a-3'])
})

test('a notice comes on the afternoon of a sitting’s last day', () => {
  const exam = testExam('a', [{ day: '2027-01-10', day_end: '2027-01-11' }, { day: '2027-01-20' }, {}])
  const noticesAt = (now: string) => buildExamReportNotices([exam], Date.parse(now)).map(({ id, at }) => [id, at])
  // 15:00 at +03:30 is 11:30 UTC, so the next two checks stand one minute before the notice and
  // exactly on it. At that minute it no longer counts as ahead, and `a-2` follows.
  const first = Date.parse('2027-01-11T15:00:00+03:30')
  expect(noticesAt('2027-01-11T11:29:00Z')).toEqual([['exam-report:a-1', first]])
  expect(noticesAt('2027-01-11T11:30:00Z')).toMatchObject([['exam-report:a-2', expect.any(Number)]])
  expect(noticesAt('2027-02-01T00:00:00Z')).toEqual([])
})

test('without a network the days go on, and what is known only of a passed sitting is dropped', () => {
  const exam = testExam('a', [
    { day: '2027-01-05', days_left: 1 },
    { day: '2027-01-14', days_left: 10 },
    { days_left: 3 },
    { day: '2027-01-04', day_end: '2027-01-06', days_left: 0 },
  ])
  const list = { exams: [{ ...exam, next_id: 'a-1', expected_percent: 80 }], max: 3, maxCustom: 0 }
  const onDay = (today: string) => countDownExams(list, today).exams[0]!
  expect(onDay('2027-01-04')).toEqual(list.exams[0])
  const later = onDay('2027-01-07')
  expect(later).toMatchObject({ next_id: null, expected_percent: null })
  // Three days after the list was made, 1 becomes -2 and 10 becomes 7. The third sitting has no
  // day to count from and keeps its 3; the last counts from its end on the 6th, hence -1.
  expect(later.sittings.map(({ days_left }) => days_left)).toEqual([-2, 7, 3, -1])
})
