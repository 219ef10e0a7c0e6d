import { z } from 'zod'
import { intOrZero, numberOrNull, off, on, text, textOrEmpty, textOrNull, texts } from '@/core/records/fields'

// An exam is either a programme of mock exams that an organiser runs, or one that the student entered. The server
// returns both in one list and computes all progress figures. Days are Tehran dates such as 2026-03-21.

export const examProgramSchema = z.object({
  id: text,
  provider: text,
  product: textOrNull,
  title: text,
  academic_year: textOrNull,
  season: textOrNull,
  /** For an own exam this is one of `customExamKinds`. */
  kind: text,
  audience: z.array(z.record(text, z.unknown())).default([]),
  eligibility: textOrNull,
  choices: z.array(z.object({ key: text, label: text, rule: text, options: texts })).default([]),
  sittings: intOrZero,
  next_day: textOrNull,
  /** Only programmes that suit the student are advertised. */
  fits: on,
  color: textOrNull,
  logo: textOrNull,
  provider_order: z.number().default(100),
  sort_order: z.number().default(100),
  /** True for the student's own exams. */
  custom: off,
})
export type ExamProgram = z.output<typeof examProgramSchema>
export type ExamChoice = ExamProgram['choices'][number]

const pageRangeSchema = z.object({ from: z.number(), to: z.number() })
/** Both ends are included, and are printed page numbers. */
export type PageRange = z.output<typeof pageRangeSchema>

export const examSectionSchema = z.object({
  id: text,
  subject: text,
  book_id: numberOrNull,
  book_ref: textOrNull,
  book_name: textOrNull,
  scope_text: textOrNull,
  ranges: z.array(pageRangeSchema.extend({ questions: z.number().nullish() })).default([]),
  whole_book: off,
  questions: numberOrNull,
  /** False marks an optional section. */
  required: z.boolean().nullable().default(null),
  choice_group: textOrNull,
  choice_option: textOrNull,
  topic_ids: texts,
  pages: intOrZero,
  covered: intOrZero,
  percent: intOrZero,
  target: numberOrNull,
})
/** One line of a sitting's budget, which is the material that the sitting covers. */
export type ExamSection = z.output<typeof examSectionSchema>

export const examSittingSchema = z.object({
  id: text,
  title: text,
  day: textOrNull,
  /** The last day of a sitting that spans several days. */
  day_end: textOrNull,
  day_note: textOrNull,
  kind: text,
  kind_label: text.default('آزمون'),
  format: text,
  format_label: textOrEmpty,
  mode: text.default('in_person'),
  phase: textOrNull,
  total_questions: numberOrNull,
  duration_min: numberOrNull,
  /** It is 0 on the sitting's day and negative after it. */
  days_left: numberOrNull,
  percent: intOrZero,
  pages_left: intOrZero,
  sections: z.array(examSectionSchema).default([]),
})
export type ExamSitting = z.output<typeof examSittingSchema>

export const myExamSchema = z.object({
  program: examProgramSchema,
  picks: z.record(text, z.array(text)).default({}),
  target_percent: numberOrNull,
  subject_targets: z.record(text, z.number()).default({}),
  sittings: z.array(examSittingSchema).default([]),
  /** The day on which the student chose the exam. Null if the server doesn't tell. */
  since: textOrNull,
  /** The sitting that the student is working towards. */
  next_id: textOrNull,
  pace: z.enum(['ahead', 'on_time', 'behind']).nullable().default(null),
  /** How much of the next sitting's budget should be covered by today. */
  expected_percent: numberOrNull,
})
export type MyExam = z.output<typeof myExamSchema>

export const myExamListSchema = z.object({
  exams: z.array(myExamSchema),
  max: z.number().catch(3),
  maxCustom: z.number().catch(0),
})
export type MyExamList = z.output<typeof myExamListSchema>

/** Parses the server's answer. Its older form has a single `exam` in place of `exams`. */
export function toMyExamList(answer: unknown): MyExamList {
  const { exams, exam, max_exams, max_custom } = z.record(text, z.unknown()).parse(answer)
  return myExamListSchema.parse({
    exams: Array.isArray(exams) ? exams : exam ? [exam] : [],
    max: max_exams,
    maxCustom: max_custom,
  })
}

const customSectionSchema = z.object({
  id: text.nullish(),
  subject: textOrEmpty,
  book_id: numberOrNull,
  book_name: text.nullish(),
  ranges: z.array(pageRangeSchema).default([]),
  whole_book: off,
  /** The names of chapters or parts. */
  units: texts,
  questions: numberOrNull,
  note: text.nullish(),
})
export type CustomExamSection = z.output<typeof customSectionSchema>

const customSittingSchema = z.object({
  id: text.nullish(),
  day: text,
  day_end: text.nullish(),
  title: text.nullish(),
  format: z.enum(['test', 'descriptive', 'mixed']).default('descriptive'),
  duration_min: z.number().nullish(),
  sections: z.array(customSectionSchema).default([]),
})
export type CustomExamSitting = z.output<typeof customSittingSchema>

export const customExamKinds = ['school', 'final', 'konkur', 'other'] as const

export const customExamSchema = z.object({
  /** The programme id of an exam that exists already. */
  id: text.nullish(),
  title: text,
  kind: z.enum(customExamKinds).default('school'),
  color: text.nullish(),
  target_percent: numberOrNull,
  sittings: z.array(customSittingSchema).default([]),
})
export type CustomExam = z.output<typeof customExamSchema>
