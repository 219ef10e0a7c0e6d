import { createSearch, type Passage, passagesOf, searchBook } from '../../library/bookSearch'
import type { BookPlace } from '../../library/pageTexts'
import type { SampleBook } from '../../library/sampleBooks'
import { searchTerms } from '../../library/searchTerms'
import type { AskedContext } from '../chatRequest'

const mostPassages = 3

/** Words that say what the tutor should do, and nothing about the subject. */
const requestWords = new Set(
  searchTerms(`ساده مرحله قدم توضیح خلاصه خلاصه‌اش نکته نکته‌های مهمش مهم‌ترین اصلی بخش قسمت فصل گفتار درس صفحه کتاب سؤال سوال
  تست تستی کنکور کنکوری پاسخ جواب تشریحی بنویس بساز حل یاد یادم بگیرم میخوام می‌خوام دوباره بیشتر لطفا سلام شکل مسئله
  تمرین مثل خودم همین یه یک کن برام بهم ازم مفهوم ریز اینجا میگه نفهمیدم نمیفهمم`),
)

export const subjectOf = (question: string) =>
  // On its own, «حد» is a subject of mathematics.
  searchTerms(question.replace('در حد کنکور', ''))
    .filter(word => !requestWords.has(word))
    .join(' ')

/**
 * Finds what the book says about a question. The passage that the student asks about comes first. The open page has an
 * advantage over the rest of the book, and a chosen lesson or chapter is not left.
 */
export function findPassages(book: SampleBook, question: string, context: AskedContext): Passage[] {
  const { quote, quotePage, page, goftarId, chapterId, resourceId, figureId } = context
  const isOn = (number: number | undefined) => (place: BookPlace) =>
    place.page === number && (!resourceId || place.resourceId === resourceId)
  const isInScope = (place: BookPlace) =>
    (!goftarId || place.lessonId === goftarId) && (!chapterId || place.chapterId === chapterId)
  const passagesIn = (isWanted: (place: BookPlace) => boolean) =>
    passagesOf(book).filter(({ place }) => isWanted(place))

  const quotable = quote ? passagesIn(quotePage ? isOn(quotePage) : () => true) : []
  const quoted = createSearch(quotable.map(({ text }) => text))(quote ?? '').map(index => quotable[index]!)
  const weightOf = (place: BookPlace) => (isOn(page)(place) ? 2 : 1) * Number(isInScope(place))
  // A question about a figure repeats its caption, which would be found and explains nothing.
  const found = figureId ? [] : searchBook(book, subjectOf(question), weightOf)
  // Without a word to look for, as in "summarise this part", the question means the chosen place itself.
  const isChosen = !figureId && (goftarId || chapterId) ? isInScope : isOn(quotePage ?? page)

  const passages = [...quoted.slice(0, 1), ...(found.length ? found : passagesIn(isChosen))]
  const distinct = new Map(passages.map(passage => [passage.text, passage]))
  return [...distinct.values()].slice(0, mostPassages)
}
