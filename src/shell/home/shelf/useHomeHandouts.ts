import { useFeatureFlag } from '@/core/flags/useFeatureFlag'
import type { BookRecord } from '@/core/nav/bookRecord'
import { useHandouts } from '@/library/data/handoutQueries'
import type { HandoutEntry } from '@/library/data/libraryRecords'
import { handoutGradesOf, isHandoutReadable } from '@/library/handouts/handoutRules'

export interface HomeHandout {
  entry: HandoutEntry
  /** Null when the catalogue doesn't list it. */
  book: BookRecord | null
}

/** Returns the handouts that the student owns, and those of their grade that are still locked. */
export function useHomeHandouts(books: readonly BookRecord[], grade: number | null) {
  const isOn = useFeatureFlag('interactive_handouts')
  const { data } = useHandouts(isOn)
  const all = ((isOn && data) || []).map(
    (entry): HomeHandout => ({ entry, book: books.find(book => book.id === entry.book_ref) ?? null }),
  )
  return {
    own: all.filter(({ entry }) => entry.resource.owned),
    ofGrade: all.filter(
      ({ entry, book }) => grade !== null && !isHandoutReadable(entry) && handoutGradesOf(entry, book).includes(grade),
    ),
  }
}
