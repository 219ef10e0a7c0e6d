import { foldPersianDigits } from '@/core/format/foldDigits'
import { toPersianDigits } from '@/core/format/persian'
import type { ReportMemory } from '@/zerivu/counsel/counselCardRecords'
import type { Account } from '../core/state'
import { findDimension, optionsFor } from '../memory/dimensions'

// A photo can't be read here, so every report card is this one. What the student answers about it is read line by line.

const reasons = [
  { id: 'careless', label: 'بی‌دقتی' },
  { id: 'time', label: 'وقت کم آوردم' },
  { id: 'unread', label: 'نخونده بودم' },
  { id: 'concept', label: 'مبحث رو بلد نبودم' },
]

export const sampleReportCheck = {
  type: 'report-check',
  exam: 'آزمون جمع‌بندی',
  taraz: 5840,
  rank: 12_500,
  subjects: [
    { name: 'زیست‌شناسی', total: 20, right: 14, wrong: 2, blank: 4, percent: 67 },
    { name: 'شیمی', total: 15, right: 6, wrong: 3, blank: 6, percent: 33 },
    { name: 'فیزیک', total: 15, right: 3, wrong: 5, blank: 7, percent: 9 },
    { name: 'ریاضی', total: 15, right: 7, wrong: 2, blank: 6, percent: 42 },
  ],
  questions: [
    {
      id: 'physics',
      subject: 'فیزیک',
      question: 'فیزیک چرا کم شد؟',
      options: reasons,
      need: true,
      multi: true,
      max_pick: 2,
    },
    {
      id: 'chemistry',
      subject: 'شیمی',
      question: 'شیمی چرا کم شد؟',
      options: reasons,
      need: true,
      multi: true,
      max_pick: 2,
    },
    {
      id: 'sleep',
      question: 'شب قبلش خوب خوابیدی؟',
      options: [
        { id: 'yes', label: 'آره' },
        { id: 'no', label: 'نه' },
      ],
    },
  ],
  sent: false,
}

const subjectLine = /(?:^- |، |: )([^:،\n\d۰-۹(]+?) ([۰-۹]+)٪/gmu

/** Reads back the subjects and their percentages from the student's answers. */
export function analyseReport(text: string) {
  const subjects = [...text.matchAll(subjectLine)]
    .map(([, name = '', percent = '']) => ({ name: name.trim(), percent: Number(foldPersianDigits(percent)) }))
    .sort((a, b) => b.percent - a.percent)
  const strong = subjects.filter(({ percent }) => percent >= 50).slice(0, 3)
  const weak = subjects
    .filter(({ percent }) => percent < 50)
    .slice(-3)
    .reverse()
  const lines = weak.map(
    ({ name, percent }) =>
      `- **${name}** با ${toPersianDigits(percent)}٪: هر روز یه نشست کوتاه، اول مثال‌های کتاب و بعد ده تا تست.`,
  )
  return {
    text: weak.length
      ? `زودترین نمره‌ای که می‌تونی بگیری اینجاست:\n\n${lines.join('\n')}\n\nبقیه رو فقط مرور کن تا افت نکنن.`
      : 'کارنامه‌ت خوبه؛ همین روال رو نگه دار و هفته‌ای یه آزمون بده.',
    memory: { strong: strong.map(({ name }) => name), weak: weak.map(({ name }) => name), exam: 'آزمون جمع‌بندی' },
  }
}

/** Puts what a report card says into the student's memory, in place of what was known before. */
export function rememberReport(student: Account, { strong, weak }: ReportMemory) {
  const { memory } = student
  for (const [dimension, names] of Object.entries({ 'subject.strong': strong, 'subject.weak': weak })) {
    const options = optionsFor(student, findDimension(dimension)!)
    const values = names.flatMap(name => options.find(({ label }) => label === name)?.id ?? [])
    if (values.length === 0) continue
    memory.traits = memory.traits.filter(trait => trait.dimension !== dimension)
    memory.traits.push({ dimension, values, source: 'report' })
  }
}
