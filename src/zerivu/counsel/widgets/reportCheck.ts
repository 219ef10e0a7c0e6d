/*
 * Turns a report card and the picks made about it into Persian text, as fragments for the screen
 * and as one message of several lines. The form and the message take their figures from the same
 * helpers, so they agree. The message goes from the exam's own figures to the subjects that were
 * asked about, then the other subjects, then the general answers, and a part without content adds
 * no line.
 */
import { formatPersianNumber, toPersianDigits } from '@/core/format/persian'
import type { CounselWidget } from '../counselWidgets'
import type { FormPicks } from './formPicks'

export type ReportCheck = Extract<CounselWidget, { type: 'report-check' }>
type ReportSubject = ReportCheck['subjects'][number]
type ReportQuestion = ReportCheck['questions'][number]

/** Returns the counts that the report card gives, such as "۱۲ درست". */
export const reportCounts = ({ right, wrong, blank }: ReportSubject) =>
  [
    { key: 'right', count: right, word: 'درست' },
    { key: 'wrong', count: wrong, word: 'غلط' },
    { key: 'blank', count: blank, word: 'نزده' },
  ].flatMap(({ key, count, word }) => (count === undefined ? [] : { key, text: `${toPersianDigits(count)} ${word}` }))

/**
 * A percent of 9 with 3 right, 5 wrong and 7 blank gives "۹٪ (۳ درست، ۵ غلط، ۷ نزده)". Only
 * undefined counts as missing, so a percent of 0 is still written. With no figures at all the
 * result is empty.
 */
function reportStatsText(subject: ReportSubject) {
  const { percent } = subject
  const counts = reportCounts(subject)
  return [
    percent !== undefined && `${toPersianDigits(percent)}٪`,
    counts.length > 0 && `(${counts.map(({ text }) => text).join('، ')})`,
  ]
    .filter(Boolean)
    .join(' ')
}

/** The exam's score and the student's rank, as far as the card gives them. */
export const reportScores = ({ taraz, rank }: ReportCheck) =>
  [taraz && `تراز ${toPersianDigits(taraz)}`, rank && `رتبه ${formatPersianNumber(rank)}`].filter(Boolean) as string[]

/**
 * Keeps the order of picking. A pick that matches no option adds nothing.
 */
const pickedLabels = ({ id, options }: ReportQuestion, picks: FormPicks) =>
  (picks[id] ?? []).flatMap(pick => options.find(option => option.id === pick)?.label ?? [])

/** Writes the report card and the student's answers as one question to the counsellor. */
export function reportCheckText(report: ReportCheck, picks: FormPicks) {
  const { exam, subjects, questions } = report
  const head = [exam, ...reportScores(report)].filter(Boolean)
  // Question and row are linked by the exact name. A subject without a row still gets its line,
  // just without figures.
  const rowOf = (name: string) => subjects.find(subject => subject.name === name)
  const asked = questions.flatMap(question => {
    if (!question.subject) return []
    const row = rowOf(question.subject)
    const stats = row ? reportStatsText(row) : ''
    const about = [question.subject, stats].filter(Boolean).join(' ')
    return `- ${about}: ${pickedLabels(question, picks).join('، ') || 'نمی‌دونم'}`
  })
  // Subjects that no question mentions share one line, so their figures still reach the
  // counsellor.
  const others = subjects.filter(({ name }) => !questions.some(({ subject }) => subject === name))
  const general = questions.flatMap(question => {
    const labels = pickedLabels(question, picks)
    return question.subject || !labels.length ? [] : `- ${question.question} ${labels.join('، ')}`
  })
  return [
    'جواب‌های تحلیل کارنامه:',
    ...(head.length ? [head.join('، ')] : []),
    ...asked,
    ...(others.length
      ? [`- بقیه: ${others.map(other => `${other.name} ${reportStatsText(other)}`.trim()).join('، ')}`]
      : []),
    ...general,
    'حالا کامل و دقیق تحلیلش کن.',
  ].join('\n')
}
