/*
 * Decides which books the pickers list, in what order and under which headings, and builds the
 * secondary line of a row. The functions take the shelf as a plain list of ids and leave the
 * arrays they are given unchanged, so components can call them on each render.
 */
import { countLabel, joinParts } from '@/core/format/lines'
import { toPersianDigits } from '@/core/format/persian'
import type { BookRecord } from '@/core/nav/bookRecord'
import { bookGradeNumbers, bookShortTitle, gradeLabel, gradeName, matchesQuery } from '../store/bookLookup'
import { lessonPages } from '../store/volumes'

interface BookGroup {
  key: string
  title: string
  books: BookRecord[]
}

/**
 * A missing short title becomes an empty text, or the word undefined would be searched too.
 */
export const bookMatches = (book: BookRecord, query: string) =>
  matchesQuery(`${book.title} ${book.shortTitle ?? ''} ${book.titleLatin}`, query)

/** Returns the shelf with the book added last first. A current book that isn't on the shelf comes before them all. */
export function pickableBooks(
  books: readonly BookRecord[],
  shelfIds: readonly string[],
  currentBookId?: string | null,
) {
  // A reversed copy, so the unshift below doesn't touch the caller's array.
  const ids = shelfIds.toReversed()
  if (currentBookId && !shelfIds.includes(currentBookId)) ids.unshift(currentBookId)
  return ids.flatMap(id => books.find(book => book.id === id) ?? [])
}

/** Groups the books by grade, each book once. The grades that the shelf holds most books of come first. */
export function groupBooksByGrade(books: readonly BookRecord[], shelfIds: readonly string[]): BookGroup[] {
  const shelved = books.filter(book => shelfIds.includes(book.id)).flatMap(bookGradeNumbers)
  const weight = (grade: number) => shelved.filter(other => other === grade).length
  // Equal weights fall back to the higher grade. With an empty shelf 11 comes before 10, so a book
  // of both goes under 11; with one grade 10 book on the shelf, 10 comes first and takes it.
  const order = [...new Set(books.flatMap(bookGradeNumbers))].sort((a, b) => weight(b) - weight(a) || b - a)

  const placed = books.map(book => {
    const grades = bookGradeNumbers(book)
    return { book, grade: order.find(grade => grades.includes(grade)) }
  })
  // Called with undefined, it returns the books that have no grade, for the last group.
  const booksOf = (grade?: number) => placed.filter(item => item.grade === grade).map(item => item.book)
  return [
    ...order.map(grade => ({ key: `g${grade}`, title: gradeLabel(grade), books: booksOf(grade) })),
    { key: 'rest', title: order.length ? 'بقیهٔ کتاب‌ها' : 'کتاب‌ها', books: booksOf(undefined) },
  ].filter(group => group.books.length > 0)
}

export function searchGroups(books: readonly BookRecord[], query: string): BookGroup[] {
  const found = books.filter(book => bookMatches(book, query))
  return found.length ? [{ key: 'found', title: `${toPersianDigits(found.length)} کتاب پیدا شد`, books: found }] : []
}

export const shelfRowLine = (book: BookRecord) =>
  joinParts([
    book.title !== bookShortTitle(book) && book.title,
    countLabel(lessonPages(book), 'صفحه'),
    countLabel(book.chapters, 'فصل'),
  ])

export function exploreRowLine(book: BookRecord) {
  const [first, ...others] = bookGradeNumbers(book)
  // Undefined for a single grade, which is then named alone; grades between the first and the last
  // aren't shown.
  const last = others.at(-1)
  const grades = first && (last ? `${gradeLabel(first)} تا ${gradeName(last)}` : gradeLabel(first))
  return joinParts([grades, countLabel(book.chapters, 'فصل')])
}
