import { parseSources } from '@/zerivu/answer/sources'
import { findBook } from '../../library/catalog'
import { blocksOf } from '../../library/pageTexts'
import { findSampleBook, type SampleBook, sampleBooks } from '../../library/sampleBooks'
import { searchTerms } from '../../library/searchTerms'
import { numberOf, subjectOf } from '../../library/subject'
import { isKnown } from '../../library/vocabulary'
import { type AskedContext, type ChatRequest, questionIn, questionsIn, textOf } from '../chatRequest'
import { isChosenPlace, pointsHere } from './findPassages'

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
  /** The book that the last answer has offered, if the student takes it. */
  offered?: SampleBook
  /** True if she takes the page that came closest. */
  takesClosest?: true
}

export function meaningOf(request: ChatRequest, chosen: SampleBook): Meaning {
  const { question: asked, ...taken } = takeOffer(request)
  const question = taken.offered ? asked : withTopic(request, asked)
  const context = placeIn(chosen, question, request.context)
  const { goftarId, chapterId, quote, figureId, page } = context
  const isAboutPage = page !== request.context.page || (page !== undefined && pointsHere(question))
  const isPlaced = goftarId || chapterId || quote || figureId || isAboutPage
  const answers = request.messages.filter(({ role }) => role === 'assistant')
  const last = isPlaced || subjectOf(question).length ? null : lastLesson(answers, chosen)
  return {
    question,
    book: chosen,
    context,
    told: isPlaced ? '' : answers.map(textOf).join('\n'),
    goesOn: last !== null,
    topic: (last && lastTopic(request)) ?? question,
    ...taken,
    ...last,
  }
}

/** «یکاش چیه؟» and «کجا ساخته می‌شه؟» ask about what the question before was about. */
function withTopic(request: ChatRequest, question: string) {
  const isOfBook = (word: string) => searchTerms(word).some(isKnown)
  const rest = question
    .replace(/\p{L}+ش(ون|و|م)?(?!\p{L})/gu, word => (isOfBook(word) ? word : ''))
    .replace(/\p{L}+ (?=می.?(شه|کنه))/gu, '')
  const isIncomplete = subjectOf(question).length && !subjectOf(rest).length
  const before = questionsIn(request).slice(0, -1)
  const topic = isIncomplete && before.findLast(earlier => subjectOf(earlier).length)
  return topic ? `${topic} ${question}` : question
}

const lastTopic = (request: ChatRequest) => questionsIn(request).findLast(question => subjectOf(question).length)

/** «آره» takes what the last answer has offered. So does «مثال بزن» if that was another book or a page. */
function takeOffer(request: ChatRequest): Pick<Meaning, 'question' | 'offered' | 'takesClosest'> {
  const question = questionIn(request)
  const answer = request.messages.findLast(({ role }) => role === 'assistant')
  const offer = answer && /می‌خوای[^؟]*؟$/.exec(textOf(answer))?.[0]
  if (!offer || subjectOf(question).length) return { question }
  const topic = lastTopic(request) ?? ''
  const { id } = Object(answer.parts.find(({ type }) => type === 'data-bookOffer')?.data)
  const offered = typeof id === 'number' && findSampleBook(id)
  if (offered) return { question: `${topic} ${question}`, offered }
  if (numberOf(pageWord, offer)) return { question: `${topic} ${question}`, takesClosest: true }
  return { question: /^(آره|اره|بله|باشه|اوکی|حتما)/.test(question) ? `${topic} ${offer}` : question }
}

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
  return { ...context, page, chapterId, goftarId }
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
