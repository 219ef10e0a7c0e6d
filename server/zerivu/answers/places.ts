import { parseSources } from '@/zerivu/answer/sources'
import { explains, type FoundPassage, type Passage, passagesOf, searchBook } from '../../library/bookSearch'
import { findBook } from '../../library/catalog'
import { type BookBlock, type BookPlace, blocksOf, sentencesOf } from '../../library/pageTexts'
import { numberOf, phrases, plainWords } from '../../library/plainWords'
import { type SampleBook, sampleBooks } from '../../library/sampleBooks'
import { subjectOf } from '../../library/subject'
import type { AskedContext, ChatRequest } from '../chatRequest'

export const topicsOf = ({ slug }: SampleBook) => findBook(slug)?.topics ?? []

/** «این صفحه» means the open one, whatever else the question says of it. */
export const pointsHere = (question: string) => here.test(plainWords(question))

const here = phrases(
  'این/همین یکی/صفحه/بخش/قسمت/تیکه/تکه/فصل/درس/گفتار/متن/شعر/شکل/عکس/تصویر/نمودار/نقشه/جدول/فرمول/سوال/تمرین/مسئله، همینجا، اینجا',
)

/** The request that the tutor's own offers send. It is found again by its heading, whatever the words of that are. */
export const requestFor = ({ heading }: Passage, other?: SampleBook) =>
  other ? `«${heading}» رو از «${other.label}» بگو` : `«${heading}» رو بگو`

export const isOffered = (question: string) => /^«.+» رو (از «.+» )?بگو$/.test(question)

/** Tells whether something stands in the chosen lesson or chapter, or else on the open page. */
export const isChosenPlace =
  ({ goftarId, chapterId, page, quotePage, resourceId, figureId }: AskedContext) =>
  (place: BookPlace) =>
    !figureId && (goftarId || chapterId)
      ? (!goftarId || place.lessonId === goftarId) && (!chapterId || place.chapterId === chapterId)
      : place.page === (quotePage ?? page) && (!resourceId || place.resourceId === resourceId)

/** The lesson of a place as it could have been chosen. */
export const lessonAt = ({ chapterId, lessonId }: BookPlace): AskedContext => ({
  chapterId: chapterId ?? undefined,
  goftarId: lessonId ?? undefined,
})

/** Tells for the open page and for each one beside it, which may be seen at the same time, whether something stands there. */
export const facingPages = ({ page = NaN, ...context }: AskedContext) =>
  [page, page - 1, page + 1].map(page => isChosenPlace({ ...context, page }))

/** The place that was chosen, or else the page, chapter or lesson that the question names, as in «فصل ۱ رو خلاصه کن». */
export function placeIn(book: SampleBook, question: string, context: AskedContext): AskedContext {
  if (context.goftarId || context.chapterId) return context
  const plain = plainWords(question)
  const page = numberOf('صفحه', plain) ?? context.page
  const topics = topicsOf(book)
  const chapters = topics.filter(({ parent_id }) => !parent_id)
  const open = blocksOf(book).find(({ place }) => isChosenPlace({ page, resourceId: context.resourceId })(place))
  const idOf = (kind: string, topics: readonly { id: string }[], openId?: string | null) =>
    topics[(numberOf(kind, plain, topics.length) ?? 0) - 1]?.id ??
    ((new RegExp(`(این|همین) (${kind})`).test(plain) && openId) || undefined)
  const isNamed = /(?<!\p{L}|این |همین |یه |هر )فصل (?!اخر)/u.test(plain)
  const found = isNamed ? searchBook(book, question) : []
  const named = (found.find(passage => explains(passage, question)) ?? found[0])?.place.chapterId ?? undefined
  const chapterId = idOf('فصل', chapters, open?.place.chapterId) ?? named
  const lessons = topics.filter(({ parent_id }) => parent_id && (!chapterId || parent_id === chapterId))
  const goftarId = idOf('گفتار|درس', lessons, open?.place.lessonId)
  return { ...context, page, chapterId, goftarId }
}

/** What an answer was quoted from. It has no place if the answer came from no book. */
export interface Lesson {
  book: SampleBook
  context: AskedContext
  /** The first page that was quoted or offered. */
  page?: AskedContext
}

export function lastLesson({ messages }: ChatRequest, chosen: SampleBook): Lesson | null {
  const sources = messages.flatMap(({ parts }) => parts.filter(({ type }) => type === 'data-sources')).at(-1)
  if (!sources) return null
  const { items = [] } = parseSources(sources.data) ?? {}
  // The glossary is no lesson.
  const isSource = ({ place, kind }: BookBlock) =>
    kind !== 'term' && items.some(item => item.resourceId === place.resourceId && item.filePage === place.filePage)
  for (const book of [chosen, ...sampleBooks]) {
    const { place } = blocksOf(book).find(isSource) ?? {}
    if (place) return { book, context: lessonAt(place), page: { page: place.page, resourceId: place.resourceId } }
  }
  return { book: chosen, context: {} }
}

/**
 * Finds what the book says about a question, best first. What the student has marked, or names in «», comes before everything
 * else. The open page has an advantage over the rest of the book, and a chosen lesson or chapter is not left.
 */
export function findPassages(book: SampleBook, question: string, context: AskedContext): FoundPassage[] {
  const { quote, page, goftarId, chapterId, resourceId, figureId } = context
  const passagesIn = (place: AskedContext) => passagesOf(book).filter(passage => isChosenPlace(place)(passage.place))
  const named = passagesOf(book).filter(({ heading }) => question.includes(`«${heading}»`))

  // The choice of a chapter may be sent with its name as the question.
  const asked = question.replace(context.chapter ?? '', '').replace(context.goftar ?? '', '')
  const isHere = isChosenPlace(context)
  const quoted = quote ? searchBook(book, quote, place => 9 * Number(isHere(place))).slice(0, 1) : []
  const importanceOf = (place: BookPlace) =>
    goftarId || chapterId ? Number(isHere(place)) : isChosenPlace({ page, resourceId })(place) ? 1.3 : 1
  // A question about a figure repeats its caption, which would be found and explains nothing.
  const found = figureId ? [] : searchBook(book, asked, importanceOf)
  // Without a subject, as in "summarise this part", the question means the chosen place itself.
  const isPlaceMeant = figureId || quote || pointsHere(question) || !subjectOf(asked).length
  const meant = found.length || !isPlaceMeant ? [] : passagesIn(context)
  // What stands in the place that the question means needs no search.
  const sure = [...named, ...quoted, ...meant]
  const all = [...sure.map(passage => ({ ...passage, score: 1 })), ...found]
  return all.filter(({ text }, index) => all.findIndex(other => other.text === text) === index)
}

/** One sentence may also stand in the simple words that offered the passage. */
export function isTold({ text }: Passage, told: string) {
  const sentences = sentencesOf(text)
  return sentences.filter(sentence => told.includes(sentence)).length >= Math.min(2, sentences.length)
}
