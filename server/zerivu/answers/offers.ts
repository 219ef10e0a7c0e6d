import { toPersianDigits } from '@/core/format/persian'
import { figuresOf } from '../../figures/figures'
import { explains, type Passage, passagesOf, searchBook, sure } from '../../library/bookSearch'
import { type SampleBook, sampleBooks } from '../../library/sampleBooks'
import { subjectOf } from '../../library/subject'
import type { Asked } from './conversation'
import { isChosenPlace, isTold, lessonOf, pointsHere, requestFor } from './findPassages'
import { heartOf, sourcesPart } from './quotes'
import type { AnswerPart, TutorAnswer } from './tutorAnswer'

// What the tutor says for nothing: where it is unsure, has told something already or finds nothing, it leads on instead.

export const suggest = (items: string[]): AnswerPart => ({ kind: 'suggestions', data: { items } })

export const quizRequest = (passage: Passage) => `از «${passage.place.topic}» ازم آزمونک بگیر`

export const stepsIn = (book: SampleBook) => [`«${book.label}» رو باز می‌کنم`, 'دنبال صفحه‌اش می‌گردم', 'جوابت رو می‌نویسم']

export const isHigher = (other: SampleBook, book: SampleBook) => Math.min(...other.grades) > Math.max(...book.grades)

/** Offers what is left of the lesson, or else a quiz on it. */
export const offerMore = (text: string, more: Passage | undefined, first: Passage): TutorAnswer => ({
  text: `${text} ${more ? `می‌خوای «${more.heading}» رو هم بگم؟` : 'می‌خوای با یه آزمونک خودت رو بسنجی؟'}`.trim(),
  after: [suggest([more ? requestFor(more) : quizRequest(first)])],
  free: true,
})

/** What was told already is not sold again. */
export function pointBack(
  { book, question, told }: Asked,
  passage: Passage,
  { quote = heartOf(passage.text, question), reason = 'بالاتر دربارهٔ این گفتم:' } = {},
): TutorAnswer {
  const [more] = lessonOf(book, passage).filter(other => !isTold(other, told))
  return {
    text: `${reason}\n\n> ${quote.replaceAll('\n', '\n>\n> ')}`,
    before: [sourcesPart([passage])],
    after: [suggest([more ? requestFor(more) : quizRequest(passage)])],
    free: true,
  }
}

interface Offer {
  /** Where the passages are from, unless it is the chosen book. */
  from?: SampleBook
  /** Why there is no answer. */
  reason?: string
}

/** Offers the passages that come closest. «آره» takes the first. */
export function offerPassages(
  book: SampleBook,
  found: readonly Passage[],
  { from = book, reason = '' }: Offer = {},
): TutorAnswer {
  const [{ heading, place }] = found as [Passage]
  const other = from === book ? undefined : from
  const where = `«${heading}»${other ? ` از «${other.label}»` : ''}`
  return {
    steps: stepsIn(book),
    text: `${reason} شاید جوابت توی ${where} باشه. می‌خوای صفحهٔ ${toPersianDigits(place.page)} رو بگم؟`.trim(),
    before: [sourcesPart(found.slice(0, 1))],
    after: [suggest([...new Set(found.map(passage => requestFor(passage, other)))].slice(0, 3))],
    free: true,
  }
}

/** Who asks about the figure of a page that has none may mean another page. */
export function missFigure({ book, question, context }: Asked): TutorAnswer | null {
  const { page, figureId } = context
  if (page === undefined || figureId || !/این (شکل|عکس|تصویر|نمودار)/.test(question)) return null
  if (figuresOf(book).some(({ place }) => isChosenPlace(context)(place))) return null
  return { text: 'توی این صفحه شکلی پیدا نکردم. اگه توی یه صفحهٔ دیگه‌ست، شماره‌اش رو بگو.', free: true }
}

/** A page with nothing but a picture or a chapter's title is followed by one that says something. */
export function offerNextPage({ book, question, context }: Asked): TutorAnswer | null {
  const { page, resourceId } = context
  if (page === undefined || (subjectOf(question).length && !pointsHere(question))) return null
  const next = passagesOf(book).find(
    ({ place }) => place.page > page && (!resourceId || place.resourceId === resourceId),
  )
  return next ? offerPassages(book, [next], { reason: 'این صفحه متنی نداره که توضیحش بدم.' }) : null
}

/** Offers another book, which answers only when the student says yes. */
export function offerBook({ book, question }: Asked): TutorAnswer | null {
  const distanceTo = ({ subject, grades }: SampleBook) =>
    Math.abs(grades[0]! - book.grades[0]!) + (subject === book.subject ? 0 : 1)
  const own = book.volumes.map(({ text }) => text)
  const isIn = (other: SampleBook) =>
    searchBook(other, question).some(found => found.score >= sure && explains(found, question))
  const known = sampleBooks
    .filter(other => distanceTo(other) <= 5 && !other.volumes.some(({ text }) => own.includes(text)))
    .toSorted((a, b) => distanceTo(a) - distanceTo(b))
    .find(isIn)
  if (!known) return null
  const [best] = searchBook(known, question)
  return {
    steps: stepsIn(book),
    text: `توی «${book.label}» چیزی دربارهٔ این پیدا نکردم، ولی «${known.label}» ازش می‌گه. می‌خوای از روی همون جواب بدم؟`,
    after: [
      { kind: 'bookOffer', data: { id: known.id, higherGrade: isHigher(known, book) } },
      suggest([requestFor(best!, known)]),
    ],
    free: true,
  }
}

export const findNothing = (book: SampleBook): TutorAnswer => ({
  steps: stepsIn(book),
  text: `توی «${book.label}» چیزی دربارهٔ این پیدا نکردم، و نمی‌خوام از خودم جواب بسازم. اسم درس یا شمارهٔ صفحه‌اش رو بگو تا همون‌جا رو بگردم.`,
  free: true,
})
