/*
 * Checks the rules of the counsellor's forms as plain functions, without rendering: how a click
 * changes the picks, which intake questions count, and what text a report card becomes. Small
 * builders fill in the fields that a case doesn't care about, so each test states only what
 * matters to it.
 */
import { expect, it } from 'vitest'
import { togglePick } from './formPicks'
import { type IntakeQuestion, intakeAnswers, intakeGroups, isIntakeComplete, toggleIntakePick } from './intakeForm'
import { type ReportCheck, reportCheckText } from './reportCheck'

/**
 * `more` is spread last, so a case can override a default such as `need`.
 */
const question = (dimension: string, more: Partial<IntakeQuestion> = {}): IntakeQuestion => ({
  dimension,
  question: dimension,
  options: [],
  need: false,
  multi: false,
  max_pick: undefined,
  values: undefined,
  ...more,
})

// With a limit of 2, adding c to a and b makes three, and the last two stay. The third case shows
// that without `multi` the new pick replaces the old one instead of joining it.
it.each([
  ['drops the oldest beyond the limit', ['a', 'b'], 'c', { multi: true, max_pick: 2 }, ['b', 'c']],
  ['takes a pick back', ['a', 'b'], 'a', { multi: true }, ['b']],
  ['replaces a single pick', ['a'], 'b', { multi: false }, ['b']],
])('a pick %s', (_, picked, id, choice, expected) => {
  expect(togglePick(picked, id, choice)).toEqual(expected)
})

// Under the free plan the stored hour '7' is neither grouped nor returned as an answer, and its
// `need` blocks nothing. Under the hourly plan the question counts again, so having no hour makes
// the form incomplete.
it('asks for the hour only when the plan goes by the hour', () => {
  const questions = [question('habit.plan_style'), question('habit.start_hour', { need: true })]
  const free = { 'habit.plan_style': ['free'], 'habit.start_hour': ['7'] }
  expect(intakeGroups(questions, free).flatMap(group => group.questions)).toHaveLength(1)
  expect(isIntakeComplete(questions, { 'habit.plan_style': ['free'] })).toBe(true)
  expect(intakeAnswers(questions, free)).toEqual({ 'habit.plan_style': ['free'] })
  expect(isIntakeComplete(questions, { 'habit.plan_style': ['hourly'] })).toBe(false)
})

// The picks start without an entry for the weak subjects, so this also covers a first pick. Only
// the shared subject leaves the strong list.
it('never has a subject both hard and easy', () => {
  const picks = toggleIntakePick({ 'subject.strong': ['maths', 'physics'] }, question('subject.weak'), 'maths')
  expect(picks).toEqual({ 'subject.weak': ['maths'], 'subject.strong': ['physics'] })
})

it('writes the report card and the answers line by line', () => {
  const options = [
    { id: 'time', label: 'وقت کم آوردم' },
    { id: 'unread', label: 'نخونده بودم' },
  ]
  const asked = (id: string, subject?: string) => ({
    id,
    subject,
    question: 'خوب خوابیدی؟',
    options,
    need: false,
    multi: true,
    max_pick: 2,
  })
  const report: ReportCheck = {
    type: 'report-check',
    exam: 'سپیدار',
    taraz: 5840,
    rank: 12_500,
    subjects: [
      { name: 'فیزیک', id: undefined, total: 15, right: 3, wrong: 5, blank: 7, percent: 9 },
      { name: 'زیست', id: undefined, total: 15, right: undefined, wrong: undefined, blank: undefined, percent: 67 },
    ],
    questions: [asked('a', 'فیزیک'), asked('b', 'شیمی'), asked('c'), asked('d')],
    sent: false,
    answers: undefined,
  }
  // The fourth line has no figures because that subject has a question but no row in the card, and
  // no answer either. The fifth is the reverse, a row that no question asks about. Question d is
  // general and unanswered, so it leaves no line.
  expect(reportCheckText(report, { a: ['time', 'unread'], c: ['time'] }).split('\n')).toEqual([
    'جواب‌های تحلیل کارنامه:',
    'سپیدار، تراز ۵۸۴۰، رتبه ۱۲٬۵۰۰',
    '- فیزیک ۹٪ (۳ درست، ۵ غلط، ۷ نزده): وقت کم آوردم، نخونده بودم',
    '- شیمی: نمی‌دونم',
    '- بقیه: زیست ۶۷٪',
    '- خوب خوابیدی؟ وقت کم آوردم',
    'حالا کامل و دقیق تحلیلش کن.',
  ])
})
