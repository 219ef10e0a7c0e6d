import { createHash } from 'node:crypto'
import type { CatalogTopic } from '@/library/data/libraryRecords'
import { createRandom, shuffled } from '../core/random'
import { findBook } from '../library/catalog'
import { findSampleBook, type SampleBook, sampleBooks } from '../library/sampleBooks'
import { drillQuestions } from './drillQuestions'
import type { Question, QuestionType } from './question'
import { writtenQuestions } from './writtenQuestions'

/** The id stays the same as long as the question's words do, so stored quizzes and duels may keep it. */
export type BankQuestion = Question & { id: string }

const loaded = new Map<SampleBook, BankQuestion[]>()

function loadQuestions(book: SampleBook): BankQuestion[] {
  const members = book.volumes.flatMap(({ member }) => (member && findSampleBook(member)) || [])
  if (members.length) return members.flatMap(questionsOf)
  const written = writtenQuestions(book)
  // The exercises of a lesson are asked only where nobody has written questions for it.
  const drills = drillQuestions(book).filter(
    ({ place }) => !written.some(other => other.place.lessonId === place.lessonId),
  )
  return [...written, ...drills].map(question => {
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

export interface Draw {
  /** A book by its slug or id, with a chapter or lesson if wanted, or all books of a grade. */
  from: { book: string | number; topicId?: string | null } | { grade: number }
  count: number
  /** The same seed draws the same questions in the same order. */
  seed: string
  /** Without it, every kind is drawn. */
  types?: readonly QuestionType[]
  /** The ids of questions that come again only when there are no others. */
  known?: readonly string[]
}

type Wanted = Pick<Draw, 'from' | 'count' | 'types'>

/**
 * Finds the questions to draw from, each with its distance: 0 in the wanted lesson, 1 in its chapter, 2 elsewhere. Those
 * of the chapter are used only if the lesson has too few, and those of the whole book only if the chapter has too few.
 */
function questionsFor({ from, count, types }: Wanted) {
  const books = 'grade' in from ? booksOfGrade(from.grade) : [from.book].flatMap(ref => findSampleBook(ref) ?? [])
  const topicId = ('topicId' in from && from.topicId) || undefined
  // The id of a lesson begins with that of its chapter, which holds for a lesson without pages too.
  const distanceOf = ({ place }: BankQuestion) =>
    place.lessonId === topicId ? 0 : `${topicId}-`.startsWith(`${place.chapterId}-`) ? 1 : 2
  const fitting = books
    .flatMap(questionsOf)
    .filter(({ type }) => !types || types.includes(type))
    .map(question => ({ question, distance: topicId ? distanceOf(question) : 2 }))
  const within = (reach: number) => fitting.filter(({ distance }) => distance <= reach)
  const reach = [0, 1].find(reach => within(reach).length >= count) ?? 2
  return { reach, found: within(reach) }
}

/** Returns the lesson or chapter that all questions of such a draw are about, or null if they are about the whole book. */
export function drawnTopic(wanted: Wanted): CatalogTopic | null {
  const { from } = wanted
  if ('grade' in from) return null
  const topics = findBook(String(from.book))?.topics ?? []
  const topic = topics.find(({ id }) => id === from.topicId)
  const { reach } = questionsFor(wanted)
  if (!topic || reach === 2) return null
  return (reach === 1 && topics.find(({ id }) => id === topic.parent_id)) || topic
}

/**
 * The one source of questions for quizzes, duels, break questions and the daily challenge. A lesson that has too few is
 * filled up from its chapter, and a chapter from its book, which `drawnTopic` tells. Fewer than `count` come only when the
 * whole book has no more.
 */
export function drawQuestions({ seed, known = [], ...wanted }: Draw): BankQuestion[] {
  const isKnown = ({ id }: BankQuestion) => Number(known.includes(id))
  return shuffled(questionsFor(wanted).found, createRandom(seed))
    .sort((a, b) => isKnown(a.question) - isKnown(b.question) || a.distance - b.distance)
    .slice(0, wanted.count)
    .map(({ question }) => structuredClone(question))
}
