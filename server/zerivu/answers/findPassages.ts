import { searchBook } from '../../library/bookSearch'
import { type BookBlock, type BookPlace, blocksOf, explanationOf } from '../../library/pageTexts'
import type { SampleBook } from '../../library/sampleBooks'
import { searchTerms } from '../../library/searchTerms'
import type { AskedContext } from '../chatRequest'

export interface Passage {
  place: BookPlace
  text: string
}

const mostPassages = 3

/** Words that say what the tutor should do, and nothing about the subject. */
const requestWords = new Set(
  searchTerms(`ساده مرحله قدم توضیح خلاصه خلاصه‌اش نکته نکته‌های مهمش مهم‌ترین اصلی بخش قسمت فصل گفتار درس صفحه کتاب سؤال سوال
  تست تستی کنکور کنکوری پاسخ جواب تشریحی بنویس بساز حل یاد یادم بگیرم میخوام می‌خوام دوباره بیشتر لطفا سلام شکل مسئله
  تمرین مثل خودم همین حد یه یک کن`),
)

export const subjectOf = (question: string) =>
  searchTerms(question)
    .filter(word => !requestWords.has(word))
    .join(' ')

/**
 * Finds what the book says about a question. The passage or the page that the student asks about comes first, then the
 * lesson they chose, then the rest of the book.
 */
export function findPassages(book: SampleBook, question: string, context: AskedContext): Passage[] {
  const { quote, quotePage, page, goftarId, chapterId, resourceId } = context
  const explaining = blocksOf(book).filter(explanationOf)
  const isAt = (number: number | undefined) => (block: BookBlock) =>
    block.place.page === number && (!resourceId || block.place.resourceId === resourceId)
  const subject = subjectOf(question)
  // The search ranks whole pages. What counts here is the one paragraph that is quoted.
  const found = searchBook(book, subject, 10)
    .map(({ place, passage }) => ({ place, text: passage, hits: countWords(passage, subject) }))
    .sort((a, b) => b.hits - a.hits)
  const inScope = found.filter(
    ({ place }) => (!goftarId || place.lessonId === goftarId) && (!chapterId || place.chapterId === chapterId),
  )
  const quoted = quote ? best(explaining.filter(quotePage ? isAt(quotePage) : Boolean), quote, 1) : []
  const onPage = best(explaining.filter(isAt(page)), subject, 2)
  const ofLesson = explaining.filter(({ place }) =>
    goftarId ? place.lessonId === goftarId : place.chapterId === chapterId,
  )
  const hasScope = Boolean(goftarId || chapterId)

  const passages = [
    ...quoted,
    ...onPage,
    ...inScope,
    ...(hasScope && !inScope.length ? best(ofLesson, subject, 3) : []),
  ]
  const distinct = new Map(passages.map(passage => [passage.text, passage]))
  return [...distinct.values()].slice(0, mostPassages)
}

/** The blocks that share most words with the text, or the first ones if it has none. */
const best = (blocks: readonly BookBlock[], text: string, count: number): Passage[] =>
  blocks
    .map(block => ({ place: block.place, text: explanationOf(block) }))
    .sort((a, b) => countWords(b.text, text) - countWords(a.text, text))
    .slice(0, count)

/** How many words of the question the passage has. */
function countWords(passage: string, question: string) {
  const words = new Set(searchTerms(passage))
  return searchTerms(question).filter(word => words.has(word)).length
}
