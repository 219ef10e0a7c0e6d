/*
 * Sorts books and handouts into rows, one for each pair of track and grade that has something in
 * it. `placesOf` turns placements into pairs, `rowAt` finds or creates the row of a pair, and
 * `compareRows` orders the result with the student's row first. A book with several placements can
 * stand in several rows. Handouts go where their book goes, and use their own grades when the book
 * isn't found.
 */
import { gradeLabel, placementMatches } from '@/books/store/bookLookup'
import type { BookPlacement, BookRecord } from '@/core/nav/bookRecord'
import type { StudentPlacement } from '@/onboarding/placement'
import type { HandoutEntry } from '../data/libraryRecords'
import type { BookOf } from '../handouts/handoutRules'

export type NameOf = (id: number) => string | null | undefined

/**
 * Either lookup may be absent or find nothing; `trackLabel` then falls back on a general label.
 */
export interface TrackNames {
  major?: NameOf
  branch?: NameOf
}

/** In the order in which their rows are listed. */
const trackKinds = ['major', 'branch', 'all', 'other'] as const

interface TrackId {
  kind: (typeof trackKinds)[number]
  /** The major's or the branch's id, and 0 for the other kinds. */
  id: number
}

export interface ExploreTrack extends TrackId {
  key: string
  label: string
  short: string
  /**
   * True in whatever grade the row is, unlike the row's own `mine`.
   */
  mine: boolean
}

/** The books and handouts of one track in one grade. */
export interface ExploreRow {
  key: string
  track: ExploreTrack
  grade: number | null
  /** True for the row of the student's own track and grade. */
  mine: boolean
  books: BookRecord[]
  handouts: HandoutEntry[]
}

type RowPlace = [track: TrackId, grade: number | null]

const allMajors: TrackId = { kind: 'all', id: 0 }
const noTrack: TrackId = { kind: 'other', id: 0 }

/**
 * Unique across kinds because of the prefix: major 5 gives 'm5' and branch 5 gives 'b5'.
 */
const trackKey = ({ kind, id }: TrackId) => ({ major: `m${id}`, branch: `b${id}`, all: 'all', other: 'other' })[kind]

/**
 * The major wins over the branch, and with neither the track is shared by all majors.
 */
function trackOf(majorId: number | null, branchId: number | null = null): TrackId {
  if (majorId !== null) return { kind: 'major', id: majorId }
  return branchId === null ? allMajors : { kind: 'branch', id: branchId }
}

function trackLabel({ kind, id }: TrackId, names: TrackNames) {
  if (kind === 'major') return names.major?.(id) || 'رشته‌ای دیگر'
  if (kind === 'branch') return `دروس مشترک ${names.branch?.(id) ?? ''}`.trim()
  return kind === 'all' ? 'همهٔ رشته‌ها' : 'کتاب‌های دیگر'
}

function emptyRow([id, grade]: RowPlace, student: StudentPlacement | null, names: TrackNames): ExploreRow {
  const key = trackKey(id)
  const label = trackLabel(id, names)
  // The longer prefix must go first, or its «و» would be left at the start. «علوم تجربی» becomes
  // «تجربی».
  const short = id.kind === 'major' ? label.replace(/^علوم و /, '').replace(/^علوم /, '') : label
  // The branch is left out here as it is in `placesOf`, so both name the same track for the
  // student.
  const mine = student !== null && key === trackKey(trackOf(student.majorId))
  return {
    key: `${key}-g${grade ?? 'x'}`,
    track: { ...id, key, label, short, mine },
    grade,
    mine: mine && grade === student.gradeNumber,
    books: [],
    handouts: [],
  }
}

/** Whatever the student is taught goes into their own row, even when all majors share it. */
function placesOf(
  placements: readonly BookPlacement[],
  fallbackGrades: readonly number[],
  student: StudentPlacement | null,
): RowPlace[] {
  if (!placements.length)
    return fallbackGrades.length ? fallbackGrades.map(grade => [allMajors, grade]) : [[noTrack, null]]
  return placements.map(placement =>
    student && placementMatches(placement, student)
      ? [trackOf(student.majorId), student.gradeNumber]
      : [trackOf(placement.majorId, placement.branchId), placement.gradeNumber],
  )
}

/**
 * A later line counts only when those above it tie. A null grade sorts as 99, after the numbered
 * ones.
 */
const compareRows = (a: ExploreRow, b: ExploreRow) =>
  Number(b.mine) - Number(a.mine) ||
  Number(b.track.mine) - Number(a.track.mine) ||
  trackKinds.indexOf(a.track.kind) - trackKinds.indexOf(b.track.kind) ||
  a.track.id - b.track.id ||
  (a.grade ?? 99) - (b.grade ?? 99)

export function buildExploreRows(
  books: readonly BookRecord[],
  handouts: readonly HandoutEntry[],
  student: StudentPlacement | null,
  names: TrackNames,
  bookOf: BookOf,
): ExploreRow[] {
  const rows = new Map<string, ExploreRow>()
  function rowAt(place: RowPlace) {
    const key = `${trackKey(place[0])} ${place[1]}`
    const row = rows.get(key) ?? emptyRow(place, student, names)
    rows.set(key, row)
    return row
  }
  // The set keeps a book from entering a row twice when two of its placements lead there. A found
  // book passes no fallback grades, so its placements alone decide.
  const rowsOf = (book: BookRecord | null, grades: number[] = []) =>
    new Set(placesOf(book?.placements ?? [], book ? [] : grades, student).map(rowAt))

  for (const book of books) for (const row of rowsOf(book)) row.books.push(book)
  for (const entry of handouts) for (const row of rowsOf(bookOf(entry.book_ref), entry.grades)) row.handouts.push(entry)
  return [...rows.values()].sort(compareRows)
}

export function exploreRowTitle({ track, grade }: ExploreRow) {
  if (grade === null) return track.kind === 'all' ? 'کتاب‌های دیگر' : track.label
  // Below grade 10, shared and branch rows are titled by their grade, as in all-g8.
  if (grade < 10 && track.kind !== 'major') return `کتاب‌های ${gradeLabel(grade)}`
  return track.kind === 'all' ? 'دروس عمومی همهٔ رشته‌ها' : track.label
}
