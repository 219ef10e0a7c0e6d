import { createSearch, lessonOf, type Passage, passagesOf, searchBook, simplyOf, tellsOf } from '../library/bookSearch'
import { type BookPlace, sentencesOf } from '../library/pageTexts'
import type { SampleBook } from '../library/sampleBooks'
import { solutionOf } from '../library/solutions'
import type { Asked } from './answers/meaning'
import { isChosenPlace, type Lesson } from './answers/places'
import { heartOf } from './answers/quotes'
import { wishOf } from './answers/wishes'
import { type ChatRequest, questionsIn, toldIn } from './chatRequest'
import { exercisesOf } from './exerciseMeant'

export const notFound = 'دقیقاً همین رو پیدا نکردم.'

/** The question with the one before it, whose subject it may only refer to. */
const lastTwo = (request: ChatRequest) => questionsIn(request).slice(-2).join(' ').replace(/[؟?!]/g, ' ')

type Near = Pick<Passage, 'place' | 'text'>

/**
 * The one sentence that a further question asks for. It may stand in the lesson, in its simple words, or in the solution of an exercise
 * of the page. What can be done mostly stands there.
 */
function sentenceMeant(book: SampleBook, { place, text }: Near, question: string, request: ChatRequest) {
  // It takes two sentences to tell a difference.
  if (wishOf(question) === 'difference') return undefined
  const lesson = lessonOf(book, { place })
  const sentences = lesson.flatMap(one =>
    sentencesOf(`${one.text} ${simplyOf(one).split(' مثلاً')[0]}`).map(quote => ({ quote, place: one.place })),
  )
  // «عدسی هم شکل عوض می‌کند.» only begins what the next sentence tells.
  const quotes = sentences.map(({ quote, place }, index) => ({
    place,
    quote: quote.length < 40 ? `${quote} ${sentences[index + 1]?.quote ?? ''}`.trim() : quote,
  }))
  const isHere = isChosenPlace({ page: place.page, resourceId: place.resourceId })
  const exercises = exercisesOf(book).filter(one => isHere(one.place))
  const all = [
    ...quotes.map(one => ({ ...one, text: one.quote, isTask: false })),
    ...exercises.map(one => ({
      place: one.place,
      quote: solutionOf(one) ?? '',
      text: `${one.text} ${solutionOf(one)}`,
      isTask: true,
    })),
  ]
  const wantsToAct = /چی ?کار|چکار/.test(question)
  // Mostly it was told just before, or stands beside that.
  const told = `${toldIn(request)} ${text}`
  return createSearch(all)(lastTwo(request), index => (told.includes(all[index]!.quote) ? 4 : 1))
    .map(({ index }) => all[index]!)
    .find(({ text, isTask }) => tellsOf(text, question) || (isTask && wantsToAct))
}

export interface Quoted {
  quote: string
  reason: string
  /** Where it stands, if not in the passage itself. */
  from?: { place: BookPlace }
}

const quoted = (from: { quote: string; place: BookPlace }, told: string): Quoted => ({
  from,
  quote: from.quote,
  reason: told.includes(from.quote) ? 'بالاتر دربارهٔ این گفتم:' : 'کتابت می‌گه:',
})

/** What helps somebody who has had a passage already: the sentence that she means, or else simple words. */
export function otherWords({ book, question, told, request }: Asked, passage: Passage): Quoted {
  const said = sentenceMeant(book, passage, question, request)
  const simply = simplyOf(passage)
  if (said) return quoted(said, told)
  return simply && !told.includes(simply)
    ? { quote: simply, reason: `${notFound} به زبان ساده:` }
    : { quote: heartOf(passage.text, question), reason: `${notFound} نزدیک‌ترین چیزی که گفتم اینه:` }
}

/** Looks in the last lesson, and then in its chapter beside the words of the question before. */
export function searchNear({ book, context, page = {} }: Lesson, question: string, request: ChatRequest) {
  const lesson = [page, context].flatMap(place => passagesOf(book).filter(one => isChosenPlace(place)(one.place)))
  const [first] = lesson
  // The page may have nothing but exercises.
  const said = first && sentenceMeant(book, { place: { ...first.place, ...page }, text: '' }, question, request)
  const isNear = ({ chapterId }: BookPlace) => 2 * Number(chapterId === context.chapterId)
  const fresh = searchBook(book, question, isNear).map(({ text }) => text)
  const related = searchBook(book, lastTwo(request), isNear)
  const found = [...related.filter(({ text }) => fresh.includes(text)), ...related, ...lesson]
  return { said: said ? ([first, quoted(said, toldIn(request))] as const) : undefined, found }
}
