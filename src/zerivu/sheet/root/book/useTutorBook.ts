import { bookShortTitle } from '@/books/store/bookLookup'
import { useStudyContext, useUpdateStudyContext } from '../../../entry/studyContext'
import type { TutorBookEntry } from '../../../entry/tutorProps'

interface BookInputs {
  books: readonly TutorBookEntry[]
  /** False while the list is still loading. */
  areBooksKnown: boolean
  counsel: boolean
}

/** The book that the tutor answers from and the teacher in whose voice, with the ways to change them. */
export function useTutorBook({ books, areBooksKnown, counsel }: BookInputs) {
  const { data: context, isLoading, errorUpdateCount } = useStudyContext()
  const { mutate, mutateAsync } = useUpdateStudyContext()
  const id = context?.book_id ?? null
  const entry = books.find(book => book.id === id) ?? null
  const teacher = context?.teachers.find(one => one.id === context.tone)
  const lacksBook = context !== undefined && !entry && (id === null || areBooksKnown)
  return {
    id,
    book: entry?.book ?? null,
    label: entry && bookShortTitle(entry.book),
    /** False once it is known that the book can't be found out now, such as without a network. */
    isLoading: !entry && (context ? !areBooksKnown : isLoading && errorUpdateCount === 0),
    needsBook: lacksBook && !counsel,
    teachers: context?.teachers ?? noTeachers,
    teacherId: context?.tone ?? null,
    teacherLabel: teacher?.label ?? 'معلم',
    /** Rejects if the server refuses. */
    setBook: (book_id: number) => mutateAsync({ book_id }),
    setTeacher: (tone: string) => mutate({ tone }),
  }
}

const noTeachers: [] = []
