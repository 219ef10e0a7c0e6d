import { z } from 'zod'
import { spanText } from '@/core/format/lines'
import { toPersianDigits } from '@/core/format/persian'
import { lenientOptionalNumber, lenientOptionalText } from '@/core/records/lenientFields'
import type { QuestionScope } from '../chat/questionContext'

const stepSchema = z.object({
  label: z.string(),
  /** The lesson's id in the book's outline. */
  topicId: lenientOptionalText,
  pages: z.array(z.number()).catch([]),
})

const walkSchema = z.object({
  /** "walk" goes through a section of the book line by line, anything else through a lesson in steps. */
  kind: z.string(),
  title: z.string(),
  /** The chapter's number. */
  chapter: lenientOptionalNumber,
  chapterTopicId: lenientOptionalText,
  /** Counted from 1. */
  current: z.number(),
  steps: z.array(stepSchema),
})
/** Where the student is in a series of answers that teach something. */
export type LessonWalk = z.infer<typeof walkSchema>

export const parseLessonWalk = (data: unknown): LessonWalk | null => walkSchema.safeParse(data).data ?? null

export const isWalk = ({ kind }: LessonWalk) => kind === 'walk'

/** A label such as "page 12: photosynthesis" names a place and a title. */
export function splitStepLabel(label: string): { title: string; place: string | null } {
  const at = label.indexOf(': ')
  if (at < 0) return { title: label, place: null }
  return { title: label.slice(at + 2), place: label.slice(0, at).replace('صفحهٔ ', 'ص ') }
}

interface ReviewRange {
  last: number
  from?: number
  to?: number
}

/** The pieces that the student has read, and their pages. */
export function lessonReviewRange({ current, steps }: LessonWalk): ReviewRange {
  const last = Math.min(Math.max(current, 1), steps.length)
  const pages = steps.slice(0, last).flatMap(step => step.pages)
  return pages.length ? { last, from: Math.min(...pages), to: Math.max(...pages) } : { last }
}

/** Returns null if the pages are not known. */
export function lessonReviewPages({ from, to }: ReviewRange): string | null {
  if (from === undefined || to === undefined) return null
  return toPersianDigits(spanText(from, to))
}

/** What the student asks for to get to a step, and the lesson of the book that it belongs to. */
export function stepRequest(lesson: LessonWalk, number: number): { text: string; scope?: QuestionScope } {
  const step = lesson.steps[number - 1]
  const label = `${toPersianDigits(number)}: «${step?.label ?? ''}»`
  if (isWalk(lesson)) return { text: `ادامهٔ شرح خط به خط — تکهٔ ${label}` }
  const { chapterTopicId, title, chapter } = lesson
  const scope: QuestionScope = {
    ...(chapterTopicId && { chapter: { id: chapterTopicId, label: title, number: chapter ?? null } }),
    ...(step?.topicId && { goftar: { id: step.topicId, label: step.label } }),
  }
  return { text: `قدم ${label} رو یادم بده`, ...(Object.keys(scope).length > 0 && { scope }) }
}

export function reviewRequest(lesson: LessonWalk, kind: 'quiz' | 'summary') {
  const range = lessonReviewRange(lesson)
  const pages = lessonReviewPages(range)
  const span = toPersianDigits(`تکهٔ ${spanText(1, range.last)}`)
  const subject = `${span} شرح «${lesson.title}»${pages ? ` (صفحهٔ ${pages})` : ''}`
  return kind === 'quiz' ? `آزمونک از ${subject}` : `خلاصهٔ ${subject}`
}
