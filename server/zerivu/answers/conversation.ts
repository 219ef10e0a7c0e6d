import { parseSources } from '@/zerivu/answer/sources'
import { findBook } from '../../library/catalog'
import { blocksOf } from '../../library/pageTexts'
import { findSampleBook, type SampleBook, sampleBooks } from '../../library/sampleBooks'
import { numberOf, subjectOf } from '../../library/subject'
import { type AskedContext, type ChatRequest, questionIn, questionsIn, textOf } from '../chatRequest'
import { isChosenPlace, pointsHere } from './findPassages'

/** What the student means by a message. */
interface Meaning {
  question: string
  book: SampleBook
  context: AskedContext
  /** If the question goes on with the last answer: what the tutor has said before, and the question that began it. */
  told?: string
  topic?: string
  /** The book that the last answer has offered, if the student takes it. */
  offered?: SampleBook
}

export function meaningOf(request: ChatRequest, chosen: SampleBook): Meaning {
  const { question: asked, offered } = takeOffer(request)
  const question = offered ? asked : withTopic(request, asked)
  const context = placeIn(chosen, question, request.context)
  const { goftarId, chapterId, quote, figureId, page } = context
  const isPlaced = goftarId || chapterId || quote || figureId || page !== request.context.page
  const isAboutPage = page !== undefined && pointsHere(question)
  // What names nothing, such as «یعنی چی؟» or «مثال بزن», goes on with the lesson that was quoted last.
  const last = isPlaced || isAboutPage || subjectOf(question).length ? null : lastLesson(request, chosen)
  return { question, offered, book: chosen, context, ...last, topic: last ? lastTopic(request) : undefined }
}

/** «یکاش چیه؟» asks for the unit of what the question before was about. */
function withTopic(request: ChatRequest, question: string) {
  const rest = question.replace(/\p{L}+ش[وم]?(?!\p{L})/gu, '')
  const isIncomplete = subjectOf(question).length && !subjectOf(rest).length
  const topic =
    isIncomplete &&
    questionsIn(request)
      .slice(0, -1)
      .findLast(earlier => subjectOf(earlier).length)
  return topic ? `${topic} ${question}` : question
}

const lastTopic = (request: ChatRequest) => questionsIn(request).findLast(question => subjectOf(question).length)

/** «آره» takes what the last answer has offered. So does «مثال بزن» if that was another book. */
function takeOffer(request: ChatRequest): Pick<Meaning, 'question' | 'offered'> {
  const question = questionIn(request)
  const answer = request.messages.findLast(({ role }) => role === 'assistant')
  const offer = answer && /می‌خوای[^؟]*؟$/.exec(textOf(answer))?.[0]
  if (!offer || subjectOf(question).length) return { question }
  const { id } = Object(answer.parts.find(({ type }) => type === 'data-bookOffer')?.data)
  const offered = typeof id === 'number' && findSampleBook(id)
  if (offered) return { question: `${lastTopic(request) ?? ''} ${question}`, offered }
  return { question: /^(آره|اره|بله|باشه|اوکی|حتما)/.test(question) ? offer : question }
}

/** The place that was chosen, or else the page, chapter or lesson that the question names, as in «فصل ۱ رو خلاصه کن». */
function placeIn(book: SampleBook, question: string, context: AskedContext): AskedContext {
  // A question from an open book always has a page, but may name another one.
  if (context.goftarId || context.chapterId) return context
  const page = numberOf('صفح[هۀ]ٔ?', question) ?? context.page
  const topics = findBook(book.slug)?.topics ?? []
  const chapters = topics.filter(({ parent_id }) => !parent_id)
  const open = blocksOf(book).find(({ place }) => isChosenPlace({ page, resourceId: context.resourceId })(place))
  const openChapter = /این فصل/.test(question) ? open?.place.chapterId : undefined
  const chapterId = chapters[(numberOf('فصل', question) ?? 0) - 1]?.id ?? openChapter ?? undefined
  const lessons = topics.filter(({ parent_id }) => parent_id && (!chapterId || parent_id === chapterId))
  const goftarId = lessons[(numberOf('گفتار|درس', question) ?? 0) - 1]?.id
  return { ...context, page, chapterId, goftarId }
}

/** The lesson that the tutor has quoted last. There is no place if the answer came from no book. */
function lastLesson({ messages }: ChatRequest, chosen: SampleBook): Pick<Meaning, 'book' | 'context' | 'told'> | null {
  const answers = messages.filter(({ role }) => role === 'assistant')
  const sources = answers.flatMap(({ parts }) => parts.filter(({ type }) => type === 'data-sources')).at(-1)
  if (!sources) return null
  const told = answers.map(textOf).join('\n')
  const [source] = parseSources(sources.data)?.items ?? []
  for (const book of [chosen, ...sampleBooks]) {
    const block = blocksOf(book).find(
      ({ place }) => place.resourceId === source?.resourceId && place.filePage === source.filePage,
    )
    const { chapterId, lessonId } = block?.place ?? {}
    if (block) return { book, told, context: { chapterId: chapterId ?? undefined, goftarId: lessonId ?? undefined } }
  }
  return { book: chosen, told, context: {} }
}
