import { parseSources } from '@/zerivu/answer/sources'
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
  /** Another book that the question names in «». */
  named?: SampleBook
}

export function meaningOf(request: ChatRequest, chosen: SampleBook): Meaning {
  const asked = takeOffer(request) ?? questionIn(request)
  const context = placeIn(chosen, asked, request.context)
  const { goftarId, chapterId, quote, figureId, page } = context
  const isAboutPage = page !== request.context.page || (page !== undefined && pointsHere(asked))
  const isPlaced = goftarId || chapterId || quote || figureId || isAboutPage
  const answers = request.messages.filter(({ role }) => role === 'assistant')
  const last = isPlaced || isOffered(asked) || subjectOf(asked).length ? null : lastLesson(answers, chosen)
  const question = isPlaced || isOffered(asked) || last ? asked : withTopic(request, asked)
  return {
    question,
    book: chosen,
    context,
    told: isPlaced ? '' : answers.map(textOf).join('\n'),
    goesOn: last !== null,
    topic: (last && lastTopic(request)) ?? question,
    named: sampleBooks.find(other => other !== chosen && question.includes(`«${other.label}»`)),
    ...last,
  }
}

/** «یکاش چیه؟», «کدومش بزرگ‌تره؟» and «اگه کم باشه چی؟» ask about what the question before was about. */
function withTopic(request: ChatRequest, question: string) {
  const isFurther = /^(خب|پس|اگه|اگر|ولی|حالا|بعد|یعنی)(?!\p{L})|کدوم|کدام|از کجا|^\p{L}+ش(ون)? (چیه|چی|چند)/u.test(
    question,
  )
  const topic =
    isFurther &&
    questionsIn(request)
      .slice(0, -1)
      .findLast(earlier => subjectOf(earlier).length)
  return topic ? `${topic} ${question}` : question
}

const lastTopic = (request: ChatRequest) => questionsIn(request).findLast(question => subjectOf(question).length)

/** «آره» takes the first thing that the last answer has offered. */
function takeOffer(request: ChatRequest): string | undefined {
  const answer = request.messages.findLast(({ role }) => role === 'assistant')
  const isOffer = answer && /می‌خوای[^؟]*؟$/.test(textOf(answer))
  if (!isOffer || !isYes(questionIn(request))) return undefined
  const { items } = Object(answer.parts.find(({ type }) => type === 'data-suggestions')?.data)
  return Array.isArray(items) && typeof items[0] === 'string' ? items[0] : undefined
}

export const isYes = (question: string) => /^(آره|اره|بله|باشه|اوکی|حتما)/.test(question) && !subjectOf(question).length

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
  const goftarId = lessons[(numberOf('گفتار|درس', question) ?? 0) - 1]?.id
  const volume = book.volumes[(numberOf('جلد', question) ?? 0) - 1]
  const resourceId = volume ? `${volume.text}-pdf` : context.resourceId
  return { ...context, page, resourceId, chapterId, goftarId }
}

/** The lesson that the tutor has quoted last. There is no place if the answer came from no book. */
function lastLesson(answers: ChatRequest['messages'], chosen: SampleBook): Pick<Meaning, 'book' | 'context'> | null {
  const sources = answers.flatMap(({ parts }) => parts.filter(({ type }) => type === 'data-sources')).at(-1)
  if (!sources) return null
  const [source] = parseSources(sources.data)?.items ?? []
  for (const book of [chosen, ...sampleBooks]) {
    const block = blocksOf(book).find(
      ({ place }) => place.resourceId === source?.resourceId && place.filePage === source.filePage,
    )
    const { chapterId, lessonId } = block?.place ?? {}
    if (block) return { book, context: { chapterId: chapterId ?? undefined, goftarId: lessonId ?? undefined } }
  }
  return { book: chosen, context: {} }
}
