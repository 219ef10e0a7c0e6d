import {
  createSearch,
  type FoundPassage,
  lessonKey,
  type Passage,
  passagesOf,
  searchBook,
} from '../../library/bookSearch'
import { type BookPlace, sentencesOf } from '../../library/pageTexts'
import type { SampleBook } from '../../library/sampleBooks'
import { subjectOf } from '../../library/subject'
import type { AskedContext } from '../chatRequest'

/** «این صفحه» means the open one, whatever else the question says of it. */
export const pointsHere = (question: string) =>
  /(?<!\p{L})(این|همین) ?(صفحه|بخش|قسمت|فصل|درس|گفتار|متن|شعر|شکل|عکس|تصویر|نمودار|جدول|فرمول|سؤال|سوال|تمرین|مسئله)|اینجا/u.test(
    question,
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

/**
 * Finds what the book says about a question, best first. What the student has marked, or names in «», comes before everything
 * else. The open page has an advantage over the rest of the book, and a chosen lesson or chapter is not left.
 */
export function findPassages(book: SampleBook, question: string, context: AskedContext): FoundPassage[] {
  const { quote, quotePage, page, goftarId, chapterId, resourceId, figureId } = context
  const passagesIn = (place: AskedContext) => passagesOf(book).filter(passage => isChosenPlace(place)(passage.place))
  const named = passagesOf(book).filter(({ heading }) => question.includes(`«${heading}»`))
  const quotable = quotePage ? passagesIn({ page: quotePage, resourceId }) : passagesOf(book)
  const [quoted] = quote ? createSearch(quotable)(quote) : []

  // The choice of a chapter may be sent with its name as the question.
  const asked = question.replace(context.chapter ?? '', '').replace(context.goftar ?? '', '')
  const isHere = isChosenPlace(context)
  const staysHere = goftarId || chapterId || (page !== undefined && pointsHere(question))
  const importanceOf = (place: BookPlace) =>
    staysHere ? Number(isHere(place)) : isChosenPlace({ page, resourceId })(place) ? 1.3 : 1
  // A question about a figure repeats its caption, which would be found and explains nothing.
  const found = figureId ? [] : searchBook(book, asked, importanceOf)
  // Without a subject, as in "summarise this part", the question means the chosen place itself.
  const isPlaceMeant = figureId || quote || pointsHere(question) || !subjectOf(asked).length
  const meant = found.length || !isPlaceMeant ? [] : passagesIn(context)
  // What stands in the place that the question means needs no search.
  const sure = [...named, ...(quoted ? [quotable[quoted.index]!] : []), ...meant]
  const all = [...sure.map(passage => ({ ...passage, score: 1 })), ...found]
  return all.filter(({ text }, index) => all.findIndex(other => other.text === text) === index)
}

export const isTold = ({ text }: Passage, told: string) => sentencesOf(text).some(sentence => told.includes(sentence))

/** The whole lesson of a passage, in reading order. */
export const lessonOf = (book: SampleBook, { place }: Passage) =>
  passagesOf(book).filter(other => lessonKey(other.place) === lessonKey(place))

/**
 * The part of the lesson that answers: the best passage with the next best, or else with those that follow it. It leaves out
 * what was told before, and is in reading order.
 */
export function answeringPart(book: SampleBook, found: readonly Passage[], told: string, length: number): Passage[] {
  const [best] = found
  if (!best) return []
  const lesson = lessonOf(book, best)
  const at = lesson.findIndex(({ text }) => text === best.text)
  const ranked = [...found, ...lesson.slice(at)].map(({ text }) => text)
  const chosen = [...new Set(ranked)].filter(text =>
    lesson.some(passage => passage.text === text && !isTold(passage, told)),
  )
  return lesson.filter(({ text }) => chosen.slice(0, length).includes(text))
}
