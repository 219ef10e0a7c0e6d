import { clamp } from '@/core/clamp'
import { toPersianDigits } from '@/core/format/persian'
import type { ExamSection, PageRange } from '../data/examRecords'
import { type ExamPlannedTask, freeSectionRanges, pageRangeText, wholeSectionText } from '../plan/examPlan'

/** A part of a section that can be planned. */
export interface RangeChoice {
  key: string
  label: string
  /** Names the part in the task's title. */
  title: string
  /** Null for a choice that stands for the whole budget. */
  range: PageRange | null
  pages: number
  questions: number | null
}

const mostFreeRanges = 4
/** A shorter range isn't offered in halves. */
const halvedFrom = 8

const lengthOf = ({ from, to }: PageRange) => to - from + 1

const partChoice = (key: string, range: PageRange, questions: number | null = null): RangeChoice => {
  const title = pageRangeText(range)
  const count = questions ? ` • ${toPersianDigits(questions)} سؤال` : ''
  return { key, label: title + count, title, range, pages: lengthOf(range), questions }
}

/** The span from the first page to the last. Null for a section that names no pages, or covers its whole book. */
export function sectionSpan({ ranges, whole_book }: ExamSection): PageRange | null {
  if (whole_book || !ranges.length) return null
  const ends = ranges.flatMap(({ from, to }) => [from, to])
  return { from: Math.min(...ends), to: Math.max(...ends) }
}

/** Returns the choices for a section of which nothing is planned, or everything. */
function sectionRangeChoices(section: ExamSection): RangeChoice[] {
  const { ranges, pages, questions } = section
  const span = sectionSpan(section)
  if (!span) {
    const title = wholeSectionText(section)
    return [{ key: 'all', label: title, title, range: null, pages, questions }]
  }
  const title = pageRangeText(span)
  const all = { key: 'all', label: `همه‌ش (${title})`, title, range: null, pages: pages || lengthOf(span), questions }
  if (ranges.length > 1) {
    return [all, ...ranges.map((range, index) => partChoice(`r${index}`, range, range.questions ?? null))]
  }
  if (span.to - span.from < halvedFrom) return [{ ...all, label: title }]

  const middle = Math.floor((span.from + span.to) / 2)
  const firstHalf = partChoice('h1', { from: span.from, to: middle })
  const secondHalf = partChoice('h2', { from: middle + 1, to: span.to })
  return [
    all,
    { ...firstHalf, label: `نیمهٔ اول (${firstHalf.title})` },
    { ...secondHalf, label: `نیمهٔ دوم (${secondHalf.title})` },
  ]
}

/** Offers the pages that are not planned yet. If that is everything or nothing, it offers the section itself. */
export function offeredRanges(section: ExamSection, planned: readonly ExamPlannedTask[]) {
  const free = planned.length ? freeSectionRanges(section, planned) : []
  const choices = free.length
    ? free.slice(0, mostFreeRanges).map((range, index) => partChoice(`f${index}`, range))
    : sectionRangeChoices(section)
  return { choices, areFree: free.length > 0, isAllPlanned: planned.length > 0 && !free.length }
}

/** Splits the pages evenly over the days. The first days get the pages that are left over. */
export function splitPageRange(from: number, to: number, days: number): PageRange[] {
  const pages = Math.max(0, to - from + 1)
  const count = clamp(days, 1, Math.max(1, pages))
  let next = from
  return Array.from({ length: count }, (_, index) => {
    const first = next
    next += Math.floor(pages / count) + (index < pages % count ? 1 : 0)
    return { from: first, to: next - 1 }
  })
}
