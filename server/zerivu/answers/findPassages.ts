import { createSearch, type FoundPassage, near, type Passage, passagesOf, searchBook } from '../../library/bookSearch'
import { type BookPlace, sentencesOf } from '../../library/pageTexts'
import type { SampleBook } from '../../library/sampleBooks'
import { subjectOf } from '../../library/subject'
import type { AskedContext } from '../chatRequest'

const mostPassages = 3

/** «این صفحه» means the open one, whatever else the question says of it. */
export const pointsHere = (question: string) =>
  /(?<!\p{L})(این|همین) ?(صفحه|بخش|قسمت|فصل|درس|گفتار|متن|شعر|سؤال|سوال|تمرین|مسئله)|اینجا/u.test(question)

/** Tells whether something stands in the chosen lesson or chapter, or else on the open page. */
export const isChosenPlace =
  ({ goftarId, chapterId, page, quotePage, resourceId, figureId }: AskedContext) =>
  (place: BookPlace) =>
    !figureId && (goftarId || chapterId)
      ? (!goftarId || place.lessonId === goftarId) && (!chapterId || place.chapterId === chapterId)
      : place.page === (quotePage ?? page) && (!resourceId || place.resourceId === resourceId)

interface Search {
  /** The least score of a passage that the search finds. */
  least?: number
  /** What the tutor has said before, and doesn't say again. */
  told?: string
}

/**
 * Finds what the book says about a question. The passage that the student asks about comes first. The open page has an
 * advantage over the rest of the book, and a chosen lesson or chapter is not left.
 */
export function findPassages(
  book: SampleBook,
  question: string,
  context: AskedContext,
  { least, told = '' }: Search = {},
): FoundPassage[] {
  const { quote, quotePage, page, goftarId, chapterId, resourceId, figureId } = context
  const passagesIn = (place: AskedContext) => passagesOf(book).filter(passage => isChosenPlace(place)(passage.place))
  const quotable = quotePage ? passagesIn({ page: quotePage, resourceId }) : passagesOf(book)
  const [quoted] = quote ? createSearch(quotable)(quote) : []

  // The choice of a chapter may be sent with its name as the question.
  const asked = question.replace(context.chapter ?? '', '').replace(context.goftar ?? '', '')
  const isHere = isChosenPlace(context)
  const staysHere = goftarId || chapterId || (page !== undefined && pointsHere(question))
  const importanceOf = (place: BookPlace) =>
    staysHere ? Number(isHere(place)) : isChosenPlace({ page, resourceId })(place) ? 2 : 1
  // A question about a figure repeats its caption, which would be found and explains nothing.
  const found = figureId ? [] : searchBook(book, asked, { least, importanceOf })
  // Without a subject, as in "summarise this part", the question means the chosen place itself.
  const isPlaceMeant = figureId || quote || pointsHere(question) || !subjectOf(asked).length
  const meant = found.length || !isPlaceMeant ? [] : untold(passagesIn(context), told, question)
  // About what was told already, the rest of the lesson says more.
  const [best] = found
  const isBeside = ({ lessonId }: BookPlace) => Number(lessonId === best?.place.lessonId)
  const beside = best && isTold(best, told) ? searchBook(book, asked, { least: near, importanceOf: isBeside }) : []
  const all = [
    ...(quoted ? [quotable[quoted.index]!] : []).map(sure),
    ...meant.map(sure),
    ...[...beside, ...found].filter(passage => !isTold(passage, told)),
  ]
  return [...new Map(all.map(passage => [passage.text, passage])).values()].slice(0, mostPassages)
}

/** What stands in the place that the question means needs no search. */
const sure = (passage: Passage): FoundPassage => ({ ...passage, isWhole: true, score: 1 })

export const isTold = ({ text }: Passage, told: string) => sentencesOf(text).some(sentence => told.includes(sentence))

/** What is left to tell, from the last told passage on. An example or a formula comes first if it is asked for. */
function untold(passages: readonly Passage[], told: string, question: string): Passage[] {
  const next = passages.findLastIndex(passage => isTold(passage, told)) + 1
  const left = [...passages.slice(next), ...passages.slice(0, next)].filter(passage => !isTold(passage, told))
  const wanted = /فرمول/.test(question) ? /^\$/ : /مثال|عددی/.test(question) ? /\n|(^|\s)(مثل|مثلاً|مانند)\s/ : null
  return told && wanted ? left.toSorted((a, b) => Number(wanted.test(b.text)) - Number(wanted.test(a.text))) : left
}
