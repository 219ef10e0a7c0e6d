import { foldPersianDigits } from '@/core/format/foldDigits'
import { passagesOf } from '../library/bookSearch'
import { plainWords } from '../library/plainWords'
import type { SampleBook } from '../library/sampleBooks'
import { speltAs } from '../library/spelling'
import { subjectOf } from '../library/subject'
import { requestFor } from './answers/places'
import { wishOf } from './answers/wishes'
import { type ChatRequest, lastAnswer, questionIn, questionsIn, textOf } from './chatRequest'
import { exerciseMeant } from './exerciseMeant'

/** What the search would take for a subject, and what it means. «شب بخیر» alone is a farewell, and «بار آزمون» is no quiz. */
const sayings: [said: RegExp, meant: string][] = [
  [/(?<!\S)(?!^شب)\S+[\s\u200c]بخیر/g, 'سلام'],
  [/(?<!بار )آزمون(?=( \S+)? (از|س[وؤ]ال|فصل|گفتار|درس|ب(ساز|گیر|ده|دی)|می[\s\u200c]?خوا))/g, 'آزمونک'],
  [/(?<!\S)چ(?!\S)/g, 'چه'],
  [/تشکیل(?=[\s\u200c](می|ن?شد))/g, 'به وجود'],
]

/** «صفرا چیه و کجا ساخته میشه» wants more than the exercise that asks for one of the two. */
const asksTwice = /(?<!\p{L})چی(ه|ست)? و (از )?(کجا|چرا|چجور|چطور|چیکار|چه)/u

/** The app quotes a question of a quiz whole. With its choices and its page it would be taken for another exercise. */
const quotesQuiz = /^این سؤال آزمونک .*«/

const inPlainTerms = (typed: string) => sayings.reduce((text, [said, meant]) => text.replace(said, meant), typed)

/** A reply to what the tutor has asked or offered means more than it says. */
export function questionMeant(request: ChatRequest, book: SampleBook): string {
  if (quotesQuiz.test(questionIn(request))) return questionIn(request)
  const answer = lastAnswer(request)
  const [earlier = '', typed = earlier] = questionsIn(request)
    .slice(-2)
    .map(text => speltAs(book, inPlainTerms(text)))
  const exercise = asksTwice.test(typed) ? undefined : exerciseMeant(book, request)
  const formula = exercise?.kind === 'formula' && passagesOf(book).find(({ text }) => text.includes(exercise.text))
  if (exercise) return formula ? requestFor(formula) : exercise.text
  if (!answer) return typed
  // Who is asked which chapter is meant has not said again what to do with it.
  const partOf = (kind: string) => Object(answer.parts.find(({ type }) => type === kind)?.data)
  if (partOf('data-clarify').options) return request.context.chapterId ? earlier : `${earlier} ${typed}`
  const wish = wishOf(typed)
  // «۶۰ درجه چی؟» after an exercise wants the same with another number.
  const [number] = /(?<!\S)\d+(?!\S)/.exec(plainWords(typed)) ?? []
  const isSolved =
    /\*\*\n\n(.+\n\n)?>/.test(textOf(answer)) && !foldPersianDigits(textOf(answer)).includes(number ?? '')
  if (isSolved && ['explain', 'sum'].includes(wish) && subjectOf(typed).length < 2) return `${earlier} ${typed}`
  // «آره» and «ادامه بده» take the first thing that was offered.
  const [offer] = /می‌خوای[^؟]*؟$/.test(textOf(answer)) ? [partOf('data-suggestions').items].flat() : []
  return typeof offer === 'string' && (wish === 'yes' || (wish === 'more' && !subjectOf(typed).length)) ? offer : typed
}
