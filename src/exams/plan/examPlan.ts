import { clamp } from '@/core/clamp'
import { spanText } from '@/core/format/lines'
import { toPersianDigits } from '@/core/format/persian'
import type { ExamSection, ExamSitting, PageRange } from '../data/examRecords'
import { isSectionRead } from '../followedExams'
import { examDaysAhead, type PlanningDay } from './planDays'

// The plan cuts the uncovered pages of a sitting into pieces and spreads them over the days before it. Here a round is
// always 25 minutes and 8 pages, whatever length the student has set for the timer.

export const planRoundMinutes = 25
const roundPages = 8
const horizonDays = 30
const maxTitleLength = 200

/** A task of the planner that stands for a piece of a section. */
export interface ExamPlannedTask {
  id: string
  date: string | null
  /** A piece without pages covers its whole section. */
  pageFrom: number | null
  pageTo: number | null
  rounds: number
  done: boolean
  /** True for pages that another exam has too, and that are planned for that one. A new plan leaves them where they are. */
  isShared?: boolean
}

/** A task that the plan proposes. The review task has no section, book or pages. */
export interface ExamPlanDraft {
  title: string
  date: string
  rounds: number
  sectionId: string | null
  bookId: number | null
  bookLabel: string | null
  pageFrom: number | null
  pageTo: number | null
}

interface ExamPlanDay extends PlanningDay {
  review: boolean
  drafts: ExamPlanDraft[]
  pages: number
}

export interface ExamPlan {
  /** Only the days that have a draft. */
  days: ExamPlanDay[]
  tasks: number
  pages: number
  perDay: number
}

export const roundsForPages = (pages: number) => clamp(Math.round(pages / roundPages), 1, 6)

export const minutesForPages = (pages: number) =>
  Math.max(15, 5 * Math.round((planRoundMinutes * pages) / roundPages / 5))

export const roundsInMinutes = (pieces: readonly { rounds: number }[]) =>
  pieces.reduce((total, { rounds }) => total + planRoundMinutes * rounds, 0)

export const pageRangeText = ({ from, to }: PageRange) => toPersianDigits(`ص ${spanText(from, to)}`)

/** `piece` says which part of the section the task covers. */
export const examTaskTitle = (section: ExamSection, piece: string, sitting: Pick<ExamSitting, 'title'>) =>
  `${section.subject}: ${piece} (${sitting.title})`.slice(0, maxTitleLength)

/** The review task has no section, so this title is the only way to recognise it later. */
export const reviewTaskTitle = ({ title }: Pick<ExamSitting, 'title'>) =>
  `مرور و تست کل بودجه (${title})`.slice(0, maxTitleLength)

const lengthOf = ({ from, to }: PageRange) => to - from + 1

const withoutPages = (ranges: PageRange[], taken: PageRange) =>
  ranges
    .flatMap(({ from, to }) => [
      { from, to: Math.min(to, taken.from - 1) },
      { from: Math.max(from, taken.to + 1), to },
    ])
    .filter(({ from, to }) => from <= to)

const ascending = (one: number, other: number) => ({ from: Math.min(one, other), to: Math.max(one, other) })

/**
 * Returns the section's ranges with each page once. The numbers can begin again in a book's second volume, and only the
 * section's count of pages tells such ranges from those that overlap.
 */
function sectionRanges({ ranges, pages }: ExamSection): PageRange[] {
  const sorted = ranges.map(({ from, to }) => ascending(from, to))
  const areSeparate = sorted.reduce((total, range) => total + lengthOf(range), 0) === pages
  return areSeparate ? sorted : sorted.flatMap((range, index) => sorted.slice(0, index).reduce(withoutPages, [range]))
}

/** Takes a planned piece out of the ranges. A page whose number is there twice is taken out only once. */
function withoutPiece(ranges: PageRange[], piece: PageRange) {
  let left = [piece]
  return ranges.flatMap(range => {
    const free = left.reduce(withoutPages, [range])
    left = withoutPages(left, range)
    return free
  })
}

/** Returns the pages of the section that no piece covers. */
export function freeSectionRanges(section: ExamSection, planned: readonly ExamPlannedTask[] = []): PageRange[] {
  const pieces: PageRange[] = []
  for (const { pageFrom, pageTo } of planned) {
    if (pageFrom === null || pageTo === null) return []
    pieces.push(ascending(pageFrom, pageTo))
  }
  return pieces.reduce(withoutPiece, sectionRanges(section))
}

interface Piece {
  section: ExamSection
  pages: number
  /** Null for a section whose budget names no pages. */
  range: PageRange | null
}

function freePieces(section: ExamSection, planned: readonly ExamPlannedTask[]): Piece[] {
  if (section.ranges.length) {
    return freeSectionRanges(section, planned).map(range => ({ section, range, pages: lengthOf(range) }))
  }
  const pages = section.pages - section.covered
  return pages > 0 && !planned.length ? [{ section, pages, range: null }] : []
}

/** Cuts a piece into equal parts of at most `size` pages. The last one may be shorter. */
function cutPiece(piece: Piece, size: number): Piece[] {
  const { section, range, pages } = piece
  if (!range) return [piece]
  const step = Math.ceil(pages / Math.ceil(pages / size))
  return Array.from({ length: Math.ceil(pages / step) }, (_, index) => {
    const from = range.from + index * step
    const part = { from, to: Math.min(range.to, from + step - 1) }
    return { section, range: part, pages: lengthOf(part) }
  })
}

/** Takes one piece from each section in turn, so that the subjects alternate. */
function interleave(queues: Piece[][]): Piece[] {
  const turns = Math.max(0, ...queues.map(queue => queue.length))
  return Array.from({ length: turns }, (_, turn) => queues.flatMap(queue => queue[turn] ?? [])).flat()
}

export const wholeSectionText = ({ whole_book }: ExamSection) => (whole_book ? 'کل کتاب' : 'همهٔ بودجه')

function pieceDraft(
  { section, range, pages }: Piece,
  date: string,
  sitting: Pick<ExamSitting, 'title'>,
): ExamPlanDraft {
  return {
    title: examTaskTitle(section, range ? pageRangeText(range) : wholeSectionText(section), sitting),
    date,
    rounds: roundsForPages(pages),
    sectionId: section.id,
    bookId: section.book_id,
    bookLabel: section.book_name,
    pageFrom: range?.from ?? null,
    pageTo: range?.to ?? null,
  }
}

const noSection = { sectionId: null, bookId: null, bookLabel: null, pageFrom: null, pageTo: null }

export function buildExamPlan(
  sections: readonly ExamSection[],
  planned: ReadonlyMap<string, readonly ExamPlannedTask[]>,
  sitting: Pick<ExamSitting, 'day' | 'title'>,
  now = Date.now(),
): ExamPlan {
  const ahead = examDaysAhead(sitting.day, now, horizonDays)
  const studyDays = ahead.length >= 3 ? ahead.length - 1 : ahead.length
  const days: ExamPlanDay[] = ahead.map((day, index) => ({ ...day, review: index === studyDays, drafts: [], pages: 0 }))

  const free = sections
    .filter(section => !isSectionRead(section))
    .sort((a, b) => (b.questions ?? 0) - (a.questions ?? 0))
    .map(section => freePieces(section, planned.get(section.id) ?? []))
  const pages = free.flat().reduce((total, piece) => total + piece.pages, 0)
  const perDay = Math.ceil(pages / studyDays)
  const pieceSize = clamp(Math.ceil(perDay / 2), 6, 15)
  const pieces = interleave(free.map(queue => queue.flatMap(piece => cutPiece(piece, pieceSize))))

  // A piece goes to the day on which its middle page would be read at an even pace.
  const pace = Math.max(1, pages / studyDays)
  let placedPages = 0
  for (const piece of pieces) {
    const day = days[Math.min(studyDays - 1, Math.floor((placedPages + piece.pages / 2) / pace))]!
    day.drafts.push(pieceDraft(piece, day.date, sitting))
    day.pages += piece.pages
    placedPages += piece.pages
  }

  const reviewDay = pieces.length ? days[studyDays] : undefined
  reviewDay?.drafts.push({ ...noSection, title: reviewTaskTitle(sitting), date: reviewDay.date, rounds: 2 })
  return { days: days.filter(day => day.drafts.length), tasks: pieces.length + (reviewDay ? 1 : 0), pages, perDay }
}
