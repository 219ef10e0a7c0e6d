import { type BookBlock, blocksOf } from '../library/pageTexts'
import { numberOf, plainWords } from '../library/plainWords'
import type { SampleBook } from '../library/sampleBooks'
import { subjectOf } from '../library/subject'
import { facingPages, placeIn } from './answers/places'
import { type Wish, wishOf } from './answers/wishes'
import { type ChatRequest, questionIn, textOf } from './chatRequest'

const kinds: readonly BookBlock['kind'][] = ['question', 'drill', 'test']

/** All exercises with their printed numbers. Each lesson counts anew, and so does each kind. */
export function exercisesOf(book: SampleBook) {
  const counts = new Map<string, number>()
  const exercises = blocksOf(book).filter(({ kind }) => kinds.includes(kind))
  return exercises.map(block => {
    const series = `${block.place.chapterId} ${block.place.lessonId} ${block.kind}`
    const number = (counts.get(series) ?? 0) + 1
    counts.set(series, number)
    return { ...block, number }
  })
}

/** The number by which a question asks for an exercise, as in «سوال ۳» and «سومی». */
export const exerciseNumber = (question: string, last?: number) =>
  numberOf('سوال|پرسش|تمرین|مسیله|شماره', plainWords(question), last)

/** Whoever wants one of these may say how many, and asks for none of the book's own. */
const made: readonly Wish[] = ['quiz', 'testQuestion', 'problem', 'workedExample', 'podcast']

/**
 * The exercise that is asked for by its number, or as the next one after that of the last answer. Who doesn't go by the printed
 * numbers counts on the page.
 */
export function exerciseMeant(book: SampleBook, request: ChatRequest) {
  const question = questionIn(request)
  if (made.includes(wishOf(question))) return undefined
  const all = exercisesOf(book)
  // She may have asked something about the last one before she goes on.
  const told = request.messages
    .slice(-4)
    .map(textOf)
    .findLast(said => all.some(({ text }) => said.includes(`**${text}**`)))
  const last = all.findLastIndex(({ text }) => told?.includes(`**${text}**`))
  const [step] = /(?<!\p{L})(بعدی|قبلی|(?<=(سوال|تمرین|پرسش) )(بعد|قبل))/u.exec(plainWords(question)) ?? []
  if (step && last >= 0) return all[last + (step.startsWith('بعد') ? 1 : -1)]
  const pages = facingPages(placeIn(book, question, request.context))
  const [here = [], ...beside] = pages.map(isThere => all.filter(({ place }) => isThere(place)))
  // «سومی» alone is an exercise, but in «زاویهٔ سومی» it isn't.
  const isNamed = /سوال|سؤال|پرسش|تمرین|مس[ئی]له|شماره/.test(question) || !subjectOf(question).length
  const number = isNamed ? exerciseNumber(question, here.at(-1)?.number) : undefined
  const isNumbered = (exercise: { number: number }) => exercise.number === number
  return number ? (here.find(isNumbered) ?? here[number - 1] ?? beside.flat().find(isNumbered)) : undefined
}
