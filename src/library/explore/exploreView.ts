import { bookGradeNumbers, bookShortTitle, gradeName, matchesQuery } from '@/books/store/bookLookup'
import type { BookRecord } from '@/core/nav/bookRecord'
import type { GradeKey } from '../libraryTab'
import type { ExploreRow } from './exploreRows'
import { type GradeInfo, gradeKeyOf } from './grades'

/** Returns the picked grade, else the student's own, else the highest one. Only a grade that has rows counts. */
export const gradeInView = (infos: readonly GradeInfo[], picked: GradeKey | null, own: number | undefined) =>
  infos.find(info => info.key === picked) ?? infos.find(info => info.key === own) ?? infos[0]

interface RowFilter {
  grade: GradeKey | undefined
  handoutsOnly: boolean
  track: string | null
}

export interface GradeRows {
  /** The student's own row, which stands above the chips. */
  lead: ExploreRow | undefined
  /** The grade's other rows, each of which has a chip. */
  others: ExploreRow[]
  /** The track filter, if one of the other rows has its track. */
  track: string | null
  shown: ExploreRow[]
}

const hasItems = (row: ExploreRow) => row.books.length + row.handouts.length > 0

export function rowsInView(rows: readonly ExploreRow[], { grade, handoutsOnly, track }: RowFilter): GradeRows {
  const ofGrade = rows
    .filter(row => gradeKeyOf(row) === grade)
    .map(row => (handoutsOnly ? { ...row, books: [] } : row))
    .filter(hasItems)
  const lead = handoutsOnly ? undefined : ofGrade.find(row => row.mine)
  const others = ofGrade.filter(row => row !== lead)
  const ofTrack = others.filter(row => row.track.key === track)
  if (ofTrack.length) return { lead, others, track, shown: ofTrack }
  return { lead, others, track: null, shown: withoutRepeats(others, lead) }
}

/** Leaves each book and handout only in the first row that holds it. */
function withoutRepeats(rows: readonly ExploreRow[], lead: ExploreRow | undefined) {
  const seen = new Set<object>([...(lead?.books ?? []), ...(lead?.handouts ?? [])])
  return rows
    .map(row => {
      const books = row.books.filter(book => !seen.has(book))
      const handouts = row.handouts.filter(entry => !seen.has(entry))
      for (const item of [...books, ...handouts]) seen.add(item)
      return { ...row, books, handouts }
    })
    .filter(hasItems)
}

export const searchBooks = (books: readonly BookRecord[], query: string) =>
  books.filter(book =>
    matchesQuery(
      [book.title, book.shortTitle ?? '', book.category, ...bookGradeNumbers(book).map(gradeName)].join(' '),
      query,
    ),
  )

/** Returns the title without the grade's name at its end, which a row of that grade would repeat under every cover. */
export function titleInRow(book: BookRecord, rowGrade: number | null | undefined) {
  const title = bookShortTitle(book)
  const ending = rowGrade ? ` ${gradeName(rowGrade)}` : null
  if (!ending || !title.endsWith(ending)) return title
  // What tied the last word to the grade's name goes with it: «جغرافیای یازدهم» leaves «جغرافیا».
  const rest = title.slice(0, -ending.length).trim()
  return rest.replace(/(\p{L}ا)ی$|\u0654$/u, '$1') || title
}
