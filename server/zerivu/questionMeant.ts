import { passagesOf } from '../library/bookSearch'
import type { SampleBook } from '../library/sampleBooks'
import { requestFor } from './answers/places'
import { wishOf } from './answers/wishes'
import { type ChatRequest, lastAnswer, questionsIn, textOf } from './chatRequest'
import { exerciseMeant } from './exerciseMeant'

/** What the search would take for a subject, and what it means. «شب بخیر» alone is a farewell, and «بار آزمون» is no quiz. */
const sayings: [said: RegExp, meant: string][] = [
  [/(?<!\S)(?!^شب)\S+[\s\u200c]بخیر/g, 'سلام'],
  [/(?<!بار )آزمون(?=( \S+)? (از|س[وؤ]ال|فصل|گفتار|درس|ب(ساز|گیر|ده|دی)|می[\s\u200c]?خوا))/g, 'آزمونک'],
  [/تشکیل(?=[\s\u200c](می|ن?شد))/g, 'به وجود'],
]

const inPlainTerms = (typed: string) => sayings.reduce((text, [said, meant]) => text.replace(said, meant), typed)

/** A reply to what the tutor has asked or offered means more than it says. */
export function questionMeant(request: ChatRequest, book: SampleBook): string {
  const answer = lastAnswer(request)
  const [earlier = '', typed = earlier] = questionsIn(request).slice(-2).map(inPlainTerms)
  const exercise = exerciseMeant(book, request)
  const formula = exercise?.kind === 'formula' && passagesOf(book).find(({ text }) => text.includes(exercise.text))
  if (exercise) return formula ? requestFor(formula) : exercise.text
  if (!answer) return typed
  // Who is asked which chapter is meant has not said again what to do with it.
  const partOf = (kind: string) => Object(answer.parts.find(({ type }) => type === kind)?.data)
  if (partOf('data-clarify').options) return request.context.chapterId ? earlier : `${earlier} ${typed}`
  const wish = wishOf(typed)
  // «آره» and «ادامه بده» take the first thing that was offered.
  const [offer] = /می‌خوای[^؟]*؟$/.test(textOf(answer)) ? [partOf('data-suggestions').items].flat() : []
  return typeof offer === 'string' && (wish === 'yes' || wish === 'more') ? offer : typed
}
