import { createHash } from 'node:crypto'
import { createRandom, shuffled } from '../core/random'
import { findSampleBook, type SampleBook, sampleBooks } from '../library/sampleBooks'
import { madeQuestions } from './madeQuestions'
import type { Question, QuestionType } from './question'
import { writtenQuestions } from './writtenQuestions'

/** The id stays the same as long as the question's words do, so stored quizzes and duels may keep it. */
export type BankQuestion = Question & { id: string }

const loaded = new Map<SampleBook, BankQuestion[]>()

function loadQuestions(book: SampleBook): BankQuestion[] {
  const members = book.volumes.flatMap(({ member }) => (member && findSampleBook(member)) || [])
  if (members.length) return members.flatMap(questionsOf)
  return (writtenQuestions(book) ?? madeQuestions(book)).map(question => {
    const words = JSON.stringify([question.place.lessonId, question.prompt, question.payload])
    return { ...question, id: `${book.slug}-${createHash('sha256').update(words).digest('hex').slice(0, 10)}` }
  })
}

export function questionsOf(book: SampleBook): BankQuestion[] {
  const questions = loaded.get(book) ?? loadQuestions(book)
  loaded.set(book, questions)
  return questions
}

/** The books of this grade or, when it has none with pages, those of the nearest grade that has. */
function booksOfGrade(grade: number) {
  const printed = sampleBooks.filter(({ volumes }) => volumes.some(({ member }) => !member))
  const distanceOf = ({ grades }: SampleBook) => Math.min(...grades.map(own => Math.abs(own - grade)))
  const nearest = Math.min(...printed.map(distanceOf))
  return printed.filter(book => distanceOf(book) === nearest)
}

/** A book that is still being prepared borrows the questions of its subject. */
function booksFor(ref: string | number) {
  const book = findSampleBook(ref)
  if (!book) return []
  return book.volumes.length ? [book] : sampleBooks.filter(({ subject }) => subject === book.subject)
}

export interface Draw {
  /** A book by its slug or id, with a chapter or lesson if wanted, or all books of a grade. */
  from: { book: string | number; topicId?: string | null } | { grade: number }
  count: number
  /** The same seed draws the same questions in the same order. */
  seed: string
  /** Without it, every kind is drawn. */
  types?: readonly QuestionType[]
  /** The ids of questions that must not come again. */
  except?: readonly string[]
}

/**
 * The one source of questions for quizzes, duels, break questions and the daily challenge. A lesson that has too few is
 * filled up from its chapter, and a chapter from its book. Fewer than `count` come only when the whole book has no more.
 */
export function drawQuestions({ from, count, seed, types, except = [] }: Draw): BankQuestion[] {
  const books = 'grade' in from ? booksOfGrade(from.grade) : booksFor(from.book)
  const topicId = ('topicId' in from && from.topicId) || undefined
  // The id of a lesson begins with that of its chapter, which holds for a lesson without pages too.
  const distanceOf = ({ place }: BankQuestion) =>
    place.lessonId === topicId ? 0 : `${topicId}-`.startsWith(`${place.chapterId}-`) ? 1 : 2
  const fitting = books
    .flatMap(questionsOf)
    .filter(({ id, type }) => !except.includes(id) && (!types || types.includes(type)))
  return shuffled(fitting, createRandom(seed))
    .sort((a, b) => distanceOf(a) - distanceOf(b))
    .slice(0, count)
    .map(question => structuredClone(question))
}
