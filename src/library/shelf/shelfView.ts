/*
 * Works out the shelf's view from its contents and the picked filter, without any state. The
 * filter in force is settled first, then the books it lists, and last whether these are split into
 * the student's grade and the rest.
 */
import { bookFitsPlacement, gradeLabel } from '@/books/store/bookLookup'
import type { BookRecord } from '@/core/nav/bookRecord'
import type { StudentPlacement } from '@/onboarding/placement'

export type ShelfFilter = 'all' | 'books' | 'handouts' | 'reading'

interface ShelfContents {
  shelf: readonly BookRecord[]
  started: ReadonlySet<string>
  handoutCount: number
  student: StudentPlacement | null
}

/**
 * Counts books and handouts together, so 8 books and 1 handout are enough.
 */
const filtersFrom = 9

/** Decides what the shelf tab shows for the filter that the student picked. */
export function shelfView({ shelf, started, handoutCount, student }: ShelfContents, picked: ShelfFilter) {
  const total = shelf.length + handoutCount
  const reading = shelf.filter(book => started.has(book.id))
  const hasFilters = total >= filtersFrom
  // Without chips the student couldn't leave a filter, so a small shelf ignores the pick.
  const filter = hasFilters ? picked : 'all'
  const chips: { filter: ShelfFilter; label: string; count: number }[] = [
    { filter: 'all', label: 'همه', count: total },
    { filter: 'books', label: 'کتاب', count: shelf.length },
    { filter: 'handouts', label: 'جزوه', count: handoutCount },
    { filter: 'reading', label: 'در حال خواندن', count: reading.length },
  ]

  const listed = filter === 'reading' ? reading : shelf
  const ownGrade = listed.filter(book => bookFitsPlacement(book, student))
  const otherGrades = listed.filter(book => !bookFitsPlacement(book, student))
  // Splits only when both groups have books; otherwise one heading covers the whole list.
  const books =
    student && ownGrade.length && otherGrades.length
      ? { title: gradeLabel(student.gradeNumber), first: ownGrade, others: otherGrades }
      : { title: filter === 'reading' ? 'در حال خواندن' : 'کتاب‌ها', first: listed, others: [] }
  return {
    filter,
    chips: hasFilters ? chips.filter(chip => chip.count > 0) : [],
    books: filter === 'handouts' ? null : books,
  }
}
