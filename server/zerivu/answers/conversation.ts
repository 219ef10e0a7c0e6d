import { parseSources } from '@/zerivu/answer/sources'
import type { AnswerSpeed } from '@/zerivu/chat/tutorTables'
import type { ApiServer } from '../../core/server'
import { findBook } from '../../library/catalog'
import { blocksOf } from '../../library/pageTexts'
import { type SampleBook, sampleBooks } from '../../library/sampleBooks'
import { numberOf, subjectOf } from '../../library/subject'
import { type AskedContext, type ChatRequest, questionIn, questionsIn, textOf } from '../chatRequest'
import { isChosenPlace, isOffered, pointsHere } from './findPassages'

const pageWord = 'صفح[هۀ]ٔ?'

/** What the student means by a message. */
export interface Meaning {
  question: string
  book: SampleBook
  context: AskedContext
  /** What the tutor has said in this conversation and doesn't repeat. It repeats what stands in a place that is asked for. */
  told: string
  /** True if the question names nothing and goes on with the last lesson, such as «یعنی چی؟» or «مثال بزن». */
  goesOn: boolean
  /** The question that names what this one is about. It may be this one. */
  topic: string
  /** The lesson that the tutor has quoted last, unless the question is about another place. */
  last: Lesson | null
  /** Another book that the question names in «». */
  named?: SampleBook
}

/** What an answer needs to know besides. */
export interface Asked extends Meaning {
  server: ApiServer
  speed: AnswerSpeed | undefined
  tone: string
  /** The student's other books. One of them may know what this one doesn't. */
  others: readonly SampleBook[]
}

/** It has no place if the answer came from no book. */
interface Lesson {
  book: SampleBook
  context: AskedContext
  /** The first page that was quoted or offered. */
  page?: AskedContext
}

export function meaningOf(request: ChatRequest, chosen: SampleBook): Meaning {
  const question = takeOffer(request) ?? clarified(request) ?? questionIn(request)
  const context = placeIn(chosen, question, request.context)
  const { goftarId, chapterId, quote, figureId, page } = context
  const isAboutPage = page !== request.context.page || (page !== undefined && pointsHere(question))
  const isPlaced = goftarId || chapterId || quote || figureId || isAboutPage
  const answers = request.messages.filter(({ role }) => role === 'assistant')
  const last = isPlaced || isOffered(question) ? null : lastLesson(answers, chosen)
  const goesOn = last !== null && !subjectOf(question).length
  return {
    question,
    book: chosen,
    context,
    told: isPlaced ? '' : answers.map(textOf).join('\n'),
    goesOn,
    topic: (goesOn && questionsIn(request).findLast(earlier => subjectOf(earlier).length)) || question,
    last,
    named: sampleBooks.find(other => other !== chosen && question.includes(`«${other.label}»`)),
    ...(goesOn && { book: last.book, context: last.context }),
  }
}

/** Who is asked which chapter is meant has not said again what to do with it. */
function clarified(request: ChatRequest): string | undefined {
  const answer = request.messages.findLast(({ role }) => role === 'assistant')
  if (!answer?.parts.some(({ type }) => type === 'data-clarify')) return undefined
  const [earlier, chapter] = questionsIn(request).slice(-2)
  return request.context.chapterId ? earlier : `${earlier} ${chapter}`
}

/** «آره» takes the first thing that the last answer has offered. */
function takeOffer(request: ChatRequest): string | undefined {
  const answer = request.messages.findLast(({ role }) => role === 'assistant')
  const isOffer = answer && /می‌خوای[^؟]*؟$/.test(textOf(answer))
  if (!isOffer || !isYes(questionIn(request))) return undefined
  const { items } = Object(answer.parts.find(({ type }) => type === 'data-suggestions')?.data)
  return Array.isArray(items) && typeof items[0] === 'string' ? items[0] : undefined
}

export const isYes = (question: string) =>
  /^(آره|اره|بله|باشه|اوکی|ok|حتما|بگو$)/i.test(question) && !subjectOf(question).length

/** The place that was chosen, or else the page, chapter or lesson that the question names, as in «فصل ۱ رو خلاصه کن». */
function placeIn(book: SampleBook, question: string, context: AskedContext): AskedContext {
  // A question from an open book always has a page, but may name another one.
  if (context.goftarId || context.chapterId) return context
  const page = numberOf(pageWord, question) ?? context.page
  const topics = findBook(book.slug)?.topics ?? []
  const chapters = topics.filter(({ parent_id }) => !parent_id)
  const open = blocksOf(book).find(({ place }) => isChosenPlace({ page, resourceId: context.resourceId })(place))
  const openChapter = /این فصل/.test(question) ? open?.place.chapterId : undefined
  const chapterId = chapters[(numberOf('فصل', question) ?? 0) - 1]?.id ?? openChapter ?? undefined
  const lessons = topics.filter(({ parent_id }) => parent_id && (!chapterId || parent_id === chapterId))
  const openLesson = /این (گفتار|درس)/.test(question) ? open?.place.lessonId : undefined
  const goftarId = lessons[(numberOf('گفتار|درس', question) ?? 0) - 1]?.id ?? openLesson ?? undefined
  const volume = book.volumes[(numberOf('جلد', question) ?? 0) - 1]
  const resourceId = volume ? `${volume.text}-pdf` : context.resourceId
  return { ...context, page, resourceId, chapterId, goftarId }
}

function lastLesson(answers: ChatRequest['messages'], chosen: SampleBook): Lesson | null {
  const sources = answers.flatMap(({ parts }) => parts.filter(({ type }) => type === 'data-sources')).at(-1)
  if (!sources) return null
  const [source] = parseSources(sources.data)?.items ?? []
  for (const book of [chosen, ...sampleBooks]) {
    const block = blocksOf(book).find(
      ({ place }) => place.resourceId === source?.resourceId && place.filePage === source.filePage,
    )
    const { chapterId, lessonId } = block?.place ?? {}
    if (block) {
      const { page, resourceId } = block.place
      const context = { chapterId: chapterId ?? undefined, goftarId: lessonId ?? undefined }
      return { book, context, page: { page, resourceId } }
    }
  }
  return { book: chosen, context: {} }
}
