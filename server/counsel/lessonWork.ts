import type { CatalogBook, CatalogTopic } from '@/library/data/libraryRecords'
import type { Account } from '../core/state'
import { chapterRange, isLessonRead, lessonTitle } from '../exams/budget'
import { findBook } from '../library/catalog'
import { rememberedValues } from '../memory/memoryProfile'
import { subjects } from '../memory/subjects'
import type { KeptTask } from '../study/state'
import type { Work } from './examWork'

/** The books of the shelf that can be read now. */
export function booksOf({ library }: Account): CatalogBook[] {
  return library.shelf.flatMap(slug => findBook(slug) ?? []).filter(({ status }) => status === 'ready')
}

export const isHardBook = (student: Account) => {
  const weak = rememberedValues(student, 'subject.weak')
  const hard = subjects.filter(({ id }) => weak.includes(id))
  return ({ label }: CatalogBook) => hard.some(({ words }) => words.test(label))
}

/** Returns the unread lessons, one of each book in turn. Hard books come first, and twice as often. */
export function lessonsInTurn(student: Account, minutes: number): Work[] {
  const books = booksOf(student)
  const unread = new Map(books.map(book => [book.id, unreadLessons(student, book)]))
  const turns = [...books.filter(isHardBook(student)), ...books]
  const lessons: Work[] = []
  while ([...unread.values()].some(left => left.length > 0)) {
    for (const { id } of turns) {
      const next = unread.get(id)?.splice(0, 1) ?? []
      lessons.push(...next.map(lesson => ({ ...lesson, minutes, examSectionId: null, examLinks: [] })))
    }
  }
  return lessons
}

/** Tells whether a plan has put the task into the planner. The student's own tasks on a book have titles of their own. */
export function isLesson({ title, book_id }: Pick<KeptTask, 'title' | 'book_id'>) {
  const book = book_id === null ? undefined : findBook(String(book_id))
  return book?.topics.some(topic => lessonTitle(book, topic) === title) ?? false
}

function unreadLessons(student: Account, book: CatalogBook) {
  const { id, slug, label, topics } = book
  const hasLessons = (chapter: CatalogTopic) => topics.some(({ parent_id }) => parent_id === chapter.id)
  const isRead = (lesson: CatalogTopic) =>
    `${slug}:${lesson.id}` in student.study.lessons || isLessonRead(student, book, lesson)
  return topics
    .filter(topic => !hasLessons(topic) && !isRead(topic))
    .map(topic => ({ title: lessonTitle(book, topic), bookId: id, bookLabel: label, ...pagesOf(book, topic) }))
}

/** The planner names printed pages, and the catalogue those of the file. */
function pagesOf(book: CatalogBook, topic: CatalogTopic) {
  const { page_start, page_end } = topic
  if (!page_start || !page_end || page_end < page_start) return { pageFrom: null, pageTo: null }
  const { from, to } = chapterRange(book, topic)
  return { pageFrom: from, pageTo: to }
}
