import { spanText } from '@/core/format/lines'
import { toPersianDigits } from '@/core/format/persian'
import type { BookChapter, Goftar } from '../progress/bookChapters'
import { chapterPlaceLabel, type PageNumbering, printedPageText } from '../progress/pageNumbering'
import { chapterPages } from '../progress/readingSummary'

// The rules of the reading log. All pages here are PDF pages of the chapter's volume.

export type LogMode = 'goftar' | 'range'
export type PageRange = readonly [from: number, to: number]
/** Returns how often a page of the chapter's volume was read. */
export type PageCounter = (page: number) => number

/** What the student has chosen in the sheet. */
export interface LogDraft {
  chapterId: string
  round: number
  ticked: readonly string[]
  range: PageRange
  /** In ascending order. */
  selected: readonly number[]
}

const goftarPages = ({ start, total }: Goftar) => Array.from({ length: total }, (_, index) => start + index)

export const pagesReadInRound = (goftar: Goftar, round: number, count: PageCounter) =>
  goftarPages(goftar).filter(page => count(page) >= round).length

const isCompleteInRound = (goftar: Goftar, round: number, count: PageCounter) =>
  goftar.total > 0 && pagesReadInRound(goftar, round, count) === goftar.total

export const completeGoftarIds = (chapter: BookChapter, round: number, count: PageCounter) =>
  chapter.goftars.filter(goftar => isCompleteInRound(goftar, round, count)).map(goftar => goftar.id)

export const pagesInRange = (chapter: BookChapter, [from, to]: PageRange) =>
  chapterPages(chapter).filter(page => from <= page && page <= to)

export function startChapter(chapters: readonly BookChapter[], chapterId: string | null) {
  // A chapter without pages can never be read through, and would otherwise be offered for ever.
  const isWanted = (chapter: BookChapter) =>
    chapterId ? chapter.id === chapterId : chapter.passes === 0 && chapter.total > 0
  return chapters.find(isWanted) ?? chapters[0]
}

export function startDraft(chapter: BookChapter, count: PageCounter): LogDraft {
  const round = chapter.passes + 1
  const range = startRange(chapter, round, count)
  return {
    chapterId: chapter.id,
    round,
    ticked: completeGoftarIds(chapter, round, count),
    range,
    selected: pagesInRange(chapter, range),
  }
}

/** From the first page that is unread in the round to the end of its goftar. Of a whole book it is that page alone. */
function startRange(chapter: BookChapter, round: number, count: PageCounter): PageRange {
  for (const goftar of chapter.goftars) {
    const unread = goftarPages(goftar).find(page => count(page) < round)
    // The rest of a whole book would be too much to record by one careless tap.
    if (unread) return [unread, chapter.idx > 0 ? goftar.end : unread]
  }
  const last = chapter.goftars.at(-1)
  const first = chapterPages(chapter)[0] ?? 1
  return last?.total ? [last.start, last.end] : [first, first]
}

/** Two goftars may share a page. Returns those pages of a goftar that none of the others has. */
const pagesApartFrom = (goftar: Goftar, others: readonly Goftar[]) =>
  goftarPages(goftar).filter(page => !others.some(other => goftarPages(other).includes(page)))

function goftarChanges(chapter: BookChapter, draft: LogDraft, count: PageCounter) {
  const isComplete = (goftar: Goftar) => isCompleteInRound(goftar, draft.round, count)
  const ticked = chapter.goftars.filter(({ id }) => draft.ticked.includes(id))
  return {
    ticked,
    add: ticked.filter(goftar => !isComplete(goftar)),
    // A goftar that lies wholly within ticked ones stays read with them.
    remove: chapter.goftars.filter(goftar => isComplete(goftar) && pagesApartFrom(goftar, ticked).length > 0),
  }
}

/**
 * Returns the pages to record and those to take back. A page that is shared with a ticked goftar stays read, or taking
 * back one goftar would undo its neighbour too. So does one shared with another chapter, unless nothing else is left.
 */
export function goftarEdits(
  chapters: readonly BookChapter[],
  chapter: BookChapter,
  draft: LogDraft,
  count: PageCounter,
) {
  const { ticked, add, remove } = goftarChanges(chapter, draft, count)
  const completeElsewhere = chapters
    .filter(other => other.id !== chapter.id && other.resourceId === chapter.resourceId)
    .flatMap(other => other.goftars.filter(goftar => isCompleteInRound(goftar, draft.round, count)))
  const unread = remove.flatMap(goftar => {
    const own = pagesApartFrom(goftar, [...ticked, ...completeElsewhere])
    return own.length ? own : pagesApartFrom(goftar, ticked)
  })
  return { read: add.flatMap(goftarPages), unread }
}

interface LogSummary {
  first: string
  second: string
  button: string
  canSave: boolean
}

export function goftarSummary(chapter: BookChapter, draft: LogDraft, count: PageCounter): LogSummary {
  const { add, remove } = goftarChanges(chapter, draft, count)
  const pages = new Set(add.flatMap(goftarPages)).size
  const added = add.length > 0 && `${toPersianDigits(add.length)} گفتار، ${toPersianDigits(pages)} صفحه`
  const removed = remove.length > 0 && `${toPersianDigits(remove.length)} گفتار برداشته می‌شود`
  return {
    first: added || removed || 'چیزی عوض نشده',
    second: added && removed ? `و ${removed}` : `در دور ${toPersianDigits(draft.round)} ثبت می‌شود`,
    button: removed ? 'ثبت' : 'خوندم',
    canSave: Boolean(added || removed),
  }
}

export function rangeSummary(
  chapter: BookChapter,
  { selected, round }: LogDraft,
  numbering: PageNumbering,
): LogSummary {
  const [lowest, highest] = [selected[0], selected.at(-1)]
  const printed = (page: number) => printedPageText(numbering, chapter.resourceId, page)
  const place = chapterPlaceLabel(numbering, chapter)
  return {
    first: `${toPersianDigits(selected.length)} صفحه`,
    second:
      lowest && highest
        ? `صفحهٔ ${spanText(printed(lowest), printed(highest))}، ${place}، دور ${toPersianDigits(round)}`
        : 'یک بازه یا چند صفحه را انتخاب کن',
    button: 'خوندم',
    canSave: selected.length > 0,
  }
}

/** Moves one end of the range. The ends never cross. */
export const withRangeEnd = ([from, to]: PageRange, end: 0 | 1, page: number): PageRange =>
  end === 0 ? [Math.min(page, to), to] : [from, Math.max(page, from)]

export const toggled = <Item>(list: readonly Item[], item: Item) =>
  list.includes(item) ? list.filter(other => other !== item) : [...list, item]
