/*
 * Turns the choices in the add sheet into pieces for the planner. `startAddForm` gives the first
 * form, `piecesToAdd` works out from a form which pages go on which day and for how long, and
 * `addedDraft` shapes a piece for storing. Limits are applied to what is worked out, while the
 * form itself stays as it was chosen.
 */
import { clamp } from '@/core/clamp'
import type { ExamSection, ExamSitting, PageRange } from '../data/examRecords'
import { examDayParts } from '../examDay'
import {
  type ExamPlanDraft,
  type ExamPlannedTask,
  examTaskTitle,
  pageRangeText,
  roundsForPages,
} from '../plan/examPlan'
import { examDaysAhead, type PlanningDay } from '../plan/planDays'
import { offeredRanges, type RangeChoice, sectionSpan, splitPageRange } from './rangeChoices'

export const customKey = 'custom'
const mostDays = 4
const shownDays = 14

/** What the student has chosen in the sheet. */
export interface AddForm {
  /** The index of the first day. */
  start: number
  choice: string
  custom: PageRange | null
  days: number
  rounds: number
}

export interface AddPiece {
  day: PlanningDay
  text: string
  /**
   * Null when the section names no pages or covers its whole book; the draft then has no page
   * numbers.
   */
  range: PageRange | null
  rounds: number
}

/** Returns the days that a piece can be planned for. After tomorrow the weekdays repeat, so they get their number. */
export function addDaysOf(sitting: Pick<ExamSitting, 'day'>): PlanningDay[] {
  return examDaysAhead(sitting.day, undefined, shownDays).map((day, index) => {
    const number = index > 1 && examDayParts(day.date)?.day
    return number ? { ...day, label: `${day.label} ${number}` } : day
  })
}

export function startAddForm(section: ExamSection, planned: readonly ExamPlannedTask[]): AddForm {
  // An offer holds at least one choice, so the first can be read without a check.
  const [first] = offeredRanges(section, planned).choices
  return { start: 0, choice: first!.key, custom: null, days: 1, rounds: roundsForPages(first!.pages) }
}

/** Works out what the form would add. */
export function piecesToAdd(
  section: ExamSection,
  choices: readonly RangeChoice[],
  days: readonly PlanningDay[],
  form: AddForm,
) {
  const chosen = choices.find(({ key }) => key === form.choice) ?? choices[0]!
  const custom = form.choice === customKey ? form.custom : null
  // The choice for the whole budget has no range of its own, but the section's span can still be
  // split over days.
  const range = custom ?? chosen.range ?? sectionSpan(section)
  const pages = custom ? custom.to - custom.from + 1 : chosen.pages
  const rangePages = range ? Math.max(1, range.to - range.from + 1) : 1
  // The exam may have come so near that the chosen day is gone.
  const start = Math.min(form.start, days.length - 1)
  // A day needs at least one page. With 14 days, a start at index 12 and 60 pages, the limits are
  // 4, 2 and 60, so 2 days are the most.
  const most = Math.min(mostDays, days.length - start, rangePages)
  const dayCount = clamp(form.days, 1, most)
  const parts = range ? splitPageRange(range.from, range.to, dayCount) : [null]
  // Over several days a piece lasts as long as its own pages take; on a single day the student's
  // rounds count.
  const pieces = parts.map(
    (part, index): AddPiece => ({
      day: days[start + index]!,
      text: part ? pageRangeText(part) : chosen.title,
      range: part,
      rounds: part && dayCount > 1 ? roundsForPages(part.to - part.from + 1) : form.rounds,
    }),
  )
  return { pieces, pages, most, dayCount }
}

export const addedDraft = (section: ExamSection, sitting: ExamSitting, piece: AddPiece): ExamPlanDraft => ({
  title: examTaskTitle(section, piece.text, sitting),
  date: piece.day.date,
  rounds: piece.rounds,
  sectionId: section.id,
  bookId: section.book_id,
  bookLabel: section.book_name,
  pageFrom: piece.range?.from ?? null,
  pageTo: piece.range?.to ?? null,
})
