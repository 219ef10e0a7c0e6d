import { foldPersianDigits } from '@/core/format/foldDigits'
import type { ApiServer } from '../../core/server'
import type { Account } from '../../core/state'
import { explanationIn, passagesOf, searchBook } from '../../library/bookSearch'
import { numberOf, plainWords } from '../../library/plainWords'
import { findSampleBook, type SampleBook, sampleBooks } from '../../library/sampleBooks'
import { subjectOf } from '../../library/subject'
import { calculate } from '../calculate'
import { type AskedContext, type ChatRequest, questionsIn, toldIn } from '../chatRequest'
import { questionMeant } from '../questionMeant'
import { isChosenPlace, isOffered, type Lesson, lastLesson, placeIn, pointsHere, requestFor } from './places'
import { type Wish, wishOf } from './wishes'

/** What a question wants, of which subject, and where that stands. */
export interface Meaning {
  wish: Wish
  /** As the student typed it, or else the offer that she accepts or the exercise that she asks for by its number. */
  question: string
  /** The terms of what the question is about. There are none in «یعنی چی؟» and «این صفحه رو خلاصه کن». */
  subject: readonly string[]
  /** The book that the question names in «», else that of the lesson it goes on with, else the chosen one. */
  book: SampleBook
  chosen: SampleBook
  /** The chosen, named or open place, or that of the last lesson if the question goes on with it. */
  context: AskedContext
  /** True for a question that names nothing and is about the last answer, such as «مثال بزن». */
  goesOn: boolean
  /** The question that names what this one is about. It may be this one. */
  topic: string
  /** The lesson that was quoted last, unless the question is about another place. */
  last: Lesson | null
  /** What the tutor has said in this conversation and doesn't repeat. It repeats what stands in a place that is asked for. */
  told: string
}

/** What an answer needs to know besides. */
export interface Asked extends Meaning {
  server: ApiServer
  student: Account
  request: ChatRequest
}

/** The student's other books. One of them may know what this one doesn't. */
export const othersOf = ({ student, chosen }: Pick<Asked, 'student' | 'chosen'>) =>
  student.library.shelf.flatMap(slug => (slug !== chosen.slug && findSampleBook(slug)) || [])

export function meaningOf(request: ChatRequest, student: Account, chosen: SampleBook): Meaning {
  const question = questionMeant(request, chosen)
  // «یکی دیگه» wants the same as the question before it, and after a problem that was given up another problem.
  const earlier = questionsIn(request).slice(0, -1).map(wishOf)
  const own = calculate(foldPersianDigits(question)) ? 'sum' : wishOf(question)
  const wish = own === 'another' ? (earlier.findLast(one => !repliesOnly.includes(one)) ?? 'explain') : own
  const subject = subjectOf(question)
  const context = placeIn(chosen, question, request.context)
  const { goftarId, chapterId, quote, figureId } = context
  const isChosen = Boolean(goftarId || chapterId || quote || figureId)
  const isPlaced = isChosen || meansPage(request, student, question, wish)
  const last = isPlaced || isOffered(question) ? null : lastLesson(request, chosen)
  // What no lesson explains is chatter, as in «یه کم ساده‌تر بگو» and «فصل ۲ کلاً چیه».
  const isNamed = subject.length && (!['simply', ...refersBack].includes(wish) || explanationIn(chosen, question))
  const isChatter =
    (isChosen || (isPlaced && pointsHere(question))) &&
    (wish === 'sumUp' ||
      wish === 'simpler' ||
      !searchBook(chosen, question, place => Number(isChosenPlace(context)(place))).length)
  const goesOn = last !== null && !isNamed
  const named =
    sampleBooks.find(({ label }) => question.includes(`«${label}»`)) ??
    // The student may have chosen another book since something was offered.
    [chosen, ...sampleBooks].find(book => passagesOf(book).some(passage => question === requestFor(passage))) ??
    [chosen, ...othersOf({ student, chosen })].find(book => isOfSubject(book, question)) ??
    chosen
  return {
    ...{ wish, question, last, goesOn, chosen },
    subject: goesOn || isChatter ? [] : subject,
    book: named,
    context: named === chosen ? context : {},
    told: isPlaced ? '' : toldIn(request),
    topic: (goesOn && questionsIn(request).findLast(earlier => subjectOf(earlier).length)) || question,
    ...(goesOn && { book: last.book, context: last.context }),
  }
}

/** These only reply to what the tutor has given. */
const repliesOnly: readonly Wish[] = ['another', 'thanks', 'yes', 'simply', 'solution']

/** «برای زیستم میخوام» and «زیست دهمه» name a book by its subject. */
const isOfSubject = ({ label }: SampleBook, question: string) =>
  /زیست|فیزیک|شیمی|ریاضی|فارسی|علوم|تاریخ/.exec(plainWords(question))?.some(name => label.includes(name))

/** Whoever wants one of these means what was said, wherever she stands. */
const refersBack: readonly Wish[] = ['more', 'simpler', 'example', 'formula', 'experiment']

/**
 * Tells whether a question is about a page. After a page was turned, «اینو توضیح بده» means the new one. Before, «اینجا رو نفهمیدم»
 * wants other words for what was just said.
 */
function meansPage(request: ChatRequest, student: Account, question: string, wish: Wish) {
  const isNamed = Boolean(numberOf('صفحه', plainWords(question)))
  if (request.context.page === undefined || isNamed) return isNamed
  if (hasTurnedPage(request, student)) return !refersBack.includes(wish) || /(?<!\p{L})این/u.test(question)
  return wish === 'solution' || (pointsHere(question) && wish !== 'simply' && wish !== 'simpler')
}

/** Tells whether another page is open than when the last answer was given. */
const hasTurnedPage = ({ context }: ChatRequest, { zerivu }: Account) =>
  zerivu.answers.at(-1)?.from?.page !== context.page
