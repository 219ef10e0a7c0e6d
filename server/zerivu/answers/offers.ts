import { foldPersianDigits } from '@/core/format/foldDigits'
import { toPersianDigits } from '@/core/format/persian'
import { figureItem, figuresOf } from '../../figures/figures'
import {
  answers,
  bringsNumbers,
  close,
  createSearch,
  explains,
  explanationIn,
  type FoundPassage,
  isAbout,
  lessonOf,
  type Passage,
  probable,
  searchBook,
  simplyOf,
  tellsNumber,
} from '../../library/bookSearch'
import { type SampleBook, sampleBooks } from '../../library/sampleBooks'
import { calculate } from '../calculate'
import { lessonOfSum } from '../exerciseMeant'
import { notFound, otherWords, type Quoted, searchNear } from '../sentenceMeant'
import { noWay, wayToWork } from '../workings'
import { type Asked, othersOf } from './meaning'
import { facingPages, isTold, requestFor, topicsOf } from './places'
import { heartOf, sourcesPart } from './quotes'
import type { AnswerPart, TutorAnswer } from './tutorAnswer'

// What the tutor says for nothing: where it is unsure, has told something already or finds nothing, it leads on instead.

/** An offer that scores less is seldom what was asked for. */
const fitting = 0.6

export const suggest = (items: string[]): AnswerPart => ({ kind: 'suggestions', data: { items } })

export const quizRequest = (passage: Passage) => `از «${passage.place.topic}» ازم آزمونک بگیر`

export const stepsIn = (book: SampleBook) => [`«${book.label}» رو باز می‌کنم`, 'دنبال صفحه‌اش می‌گردم', 'جوابت رو می‌نویسم']

export const isHigher = (other: SampleBook, book: SampleBook) => Math.min(...other.grades) > Math.max(...book.grades)

/** Offers what is left of the lesson, or else a quiz on it. */
export function offerMore(text: string, more: Passage | undefined, first: Passage): TutorAnswer {
  const isLeft = more && !isTold(more, text)
  const offer = isLeft ? `می‌خوای «${more.heading}» رو هم بگم؟` : 'می‌خوای با یه آزمونک خودت رو بسنجی؟'
  return {
    text: `${text} ${offer}`.trim(),
    after: [suggest([isLeft ? requestFor(more) : quizRequest(first)])],
    free: true,
  }
}

/** Tells whether the student has had a passage in the book's words or in simple ones. */
export const isHeard = (passage: Passage, told: string) =>
  isTold(passage, told) || (simplyOf(passage) !== '' && told.includes(simplyOf(passage)))

/** What was told is not sold again. Who asks on wants other words. */
export function pointBack(asked: Asked, passage: Passage, known?: Quoted, found: readonly Passage[] = []): TutorAnswer {
  const { book, told } = asked
  const more = [...found, ...lessonOf(book, passage)].find(other => !isHeard(other, told))
  const { quote, reason, from = passage } = known ?? otherWords(asked, passage)
  const text = `${reason}\n\n> ${quote.replaceAll('\n', '\n>\n> ')}\n\n`
  return { ...offerMore(text, more, passage), before: [sourcesPart([from])], unsure: reason.startsWith(notFound) }
}

/** Offers the passages that come closest. «آره» takes the first. */
export function offerPassages(book: SampleBook, found: readonly Passage[], reason = ''): TutorAnswer {
  const [best] = found as [Passage]
  const simply = simplyOf(best)
  const where = `شاید جوابت توی «${best.heading}» باشه${simply ? `: ${simply}` : '.'}`
  return {
    steps: stepsIn(book),
    text: `${reason} ${where} می‌خوای صفحهٔ ${toPersianDigits(best.place.page)} رو بگم؟`.trim(),
    before: [sourcesPart([best])],
    after: [suggest([...new Set(found.map(passage => requestFor(passage)))].slice(0, 3))],
    free: true,
    unsure: reason === notFound,
  }
}

/** Few sums of the student's own can be calculated here, but the book may show how. */
export function workOutSum({ book, question, subject, request }: Asked): TutorAnswer | null {
  const result = calculate(foldPersianDigits(question))
  const found = searchBook(book, question).filter(passage => isAbout(book, passage, question))
  if (result) {
    // «چرا؟» is about its lesson.
    const lesson = lessonOfSum(book, result)
    const after = [...lesson, ...found].slice(0, 1).map(one => suggest([requestFor(one)]))
    return { text: result, before: lesson.map(one => sourcesPart([one])), after, free: true }
  }
  const way = wayToWork(book, question, facingPages(request.context)[0]!)
  if (way) return { text: way.text, before: [sourcesPart([way])], free: true }
  if (found[0]) return { ...offerPassages(book, found, noWay(book)), unsure: found[0].score < fitting }
  return subject.length && !/[=²^]/.test(question) ? null : { text: noWay(book), free: true }
}

/** «۲۰۰۰ وات نیم ساعت چقدر میشه» asks for a sum that no wish recognizes. */
export const offerSum = (asked: Asked) => (bringsNumbers(asked.question) ? workOutSum(asked) : null)

/** Explains the figure of the open page by its caption and by what the book says of it there. */
export function explainFigure({ server, book, question, subject, request }: Asked): TutorAnswer | null {
  const { page, resourceId, figureId } = request.context
  // «عکسم» is a photo of herself.
  const isMeant =
    /(?<!\p{L})(شکل|عکس(?!م)|تصویر|نمودار|نقشه|کشید)/u.test(question) && (!subject.length || /این|صفحه/.test(question))
  if (page === undefined || figureId || !isMeant) return null
  const pages = facingPages({ page, resourceId })
  const [figure] = pages.flatMap(isHere => figuresOf(book).find(({ place }) => isHere(place)) ?? [])
  if (!figure) return { text: 'توی این صفحه شکلی پیدا نکردم. اگه توی یه صفحهٔ دیگه‌ست، شماره‌اش رو بگو.', free: true }
  const item = figureItem(server, book, figure, 1)
  return {
    text: `**${item.caption}**\n\n${item.description}`.trim(),
    before: [sourcesPart([figure]), { kind: 'figures', data: { items: [item] } }],
  }
}

/** Offers the pages that come closest, or else another book that explains what the chosen one only mentions. */
export function offerClosest(asked: Asked, all: readonly FoundPassage[]): TutorAnswer | null {
  const { book, question, wish, last } = asked
  const about = all.filter(passage => isAbout(book, passage, question))
  const score = about[0]?.score ?? 0
  // A page without the wanted number must be about just that.
  const found = score >= probable || tellsNumber(about[0]?.text ?? '', question) ? about : []
  // A word that a passage only uses says little.
  const isExplained = found[0] && explains(found[0], question)
  const isClose = isExplained && score >= close
  if (last && !isClose) return null
  const other = isClose ? null : offerBook(asked)
  if (other || !(isExplained || score >= probable)) return other
  const offer = offerFound(asked, found, score < close)
  return offer && { ...offer, unsure: offer.unsure || wish === 'people' || (!last && score < fitting) }
}

/** Who goes on with an offer wants more of it than the same offer. */
export function offerFound(asked: Asked, found: readonly Passage[], isUnsure = false): TutorAnswer | null {
  const [best] = found
  if (!best) return null
  if (isHeard(best, asked.told)) return pointBack(asked, best, undefined, found)
  const reason = isUnsure && !answers(best, asked.question) ? notFound : ''
  // The simple words seldom tell where or when, and sometimes say less.
  const quote = heartOf(best.text, asked.question)
  const [simply = 0, said = 0] = [simplyOf(best), quote].map(text => createSearch([{ text }])(asked.question)[0]?.score)
  const isHint = simply * 1.35 >= said && !/کجا| کی /.test(asked.question)
  if (!said || isHint) return offerPassages(asked.book, found, reason)
  return pointBack(asked, best, { quote, reason: reason || 'کتابت می‌گه:' }, found.slice(1))
}

/** Another book answers only when the student says yes. One that isn't hers must most likely have it. */
function offerBook({ book, question, ...asked }: Asked): TutorAnswer | null {
  const near = sampleBooks.filter(other => other !== book && Math.abs(other.grades[0]! - book.grades[0]!) <= 5)
  const [best] = [...othersOf(asked), ...near]
    .flatMap((known, index, all) => {
      const isHers = index < all.length - near.length
      const passage = explanationIn(known, question, isHers ? close : probable)
      return passage && answers(passage, question) ? [{ ...passage, known, score: passage.score + Number(isHers) }] : []
    })
    .toSorted((a, b) => b.score - a.score)
  if (!best) return null
  const { known } = best
  const reason = `توی «${book.label}» توضیحی براش پیدا نکردم، ولی «${known.label}» ازش می‌گه.`
  const higherGrade = isHigher(known, book)
  return {
    ...offerPassages(known, [best], reason),
    before: [sourcesPart([best], { otherBook: { title: known.label, higherGrade } })],
    after: [{ kind: 'bookOffer', data: { id: known.id, higherGrade } }, suggest([requestFor(best, known)])],
  }
}

export const findNothing = ({ book }: Asked): TutorAnswer => ({
  steps: stepsIn(book),
  text: `توی «${book.label}» چیزی دربارهٔ این پیدا نکردم، و نمی‌خوام از خودم جواب بسازم. اسم درس یا شمارهٔ صفحه‌اش رو بگو تا همون‌جا رو بگردم.`,
  free: true,
  unsure: true,
})

/** A further question may be answered in the last lesson or near it. */
export function searchOn({ last, ...asked }: Asked): TutorAnswer | null {
  if (!last) return null
  const { said, found } = searchNear(last, asked.question, asked.request)
  const there = { ...asked, last, book: last.book }
  return said ? pointBack(there, ...said) : offerFound(there, found, true)
}

/** A wish without anything that it could be about, such as «این مسئله رو حل کن» or «خلاصه کن». */
export function askWhich({ book, question, subject, context, last, request }: Asked): TutorAnswer | null {
  if (subject.length || last || Object.values(context).some(Boolean)) return null
  const [, missing] = /این (مسئله|تمرین|سؤال|سوال|مفهوم)/.exec(question) ?? []
  if (missing) return { text: `کدوم ${missing}؟ همین‌جا بنویسش.`, free: true }
  if (!request.cards.includes('clarify')) return null
  const chapters = topicsOf(book).filter(({ parent_id }) => !parent_id)
  const options = chapters.map(({ id, label, number }) => ({ label, scope: { chapter: { id, label, number } } }))
  return { text: '', after: [{ kind: 'clarify', data: { question: 'منظورت کدوم فصله؟', options } }], free: true }
}
