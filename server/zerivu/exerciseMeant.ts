import { foldPersianDigits } from '@/core/format/foldDigits'
import { writeInDigits } from '@/zerivu/cards/checker/numberWords'
import { latexToPlain } from '@/zerivu/cards/checker/plainMath'
import { createSearch, lessonOf, probable, searchBook, sure } from '../library/bookSearch'
import { asksWhatIs } from '../library/glossary'
import { type BookBlock, blocksOf, explanationOf } from '../library/pageTexts'
import { numberOf, plainWords } from '../library/plainWords'
import type { SampleBook } from '../library/sampleBooks'
import { termOf } from '../library/searchTerms'
import { subjectOf } from '../library/subject'
import { facingPages, isChosenPlace, isOffered, placeIn } from './answers/places'
import { type Wish, wishOf } from './answers/wishes'
import { calculate } from './calculate'
import { type AskedContext, type ChatRequest, questionIn, textOf } from './chatRequest'

const kinds: readonly BookBlock['kind'][] = ['question', 'drill', 'test']

/** All exercises with their printed numbers. Each lesson counts anew, and so does each kind. */
export function exercisesOf(book: SampleBook) {
  const counts = new Map<string, number>()
  const exercises = blocksOf(book).filter(({ kind }) => kinds.includes(kind))
  return exercises.map(block => {
    const series = `${block.place.chapterId} ${block.place.lessonId} ${block.kind}`
    const number = (counts.get(series) ?? 0) + 1
    counts.set(series, number)
    return { ...block, number }
  })
}

/** The number by which a question asks for an exercise, as in «سوال ۳» and «سومی». */
export const exerciseNumber = (question: string, last?: number) =>
  numberOf('سوال|پرسش|تمرین|مسیله|شماره', plainWords(question), last)

/** «یه» and «نه» are seldom numbers, except in «بیست و یک». */
const noNumber = /(?<!\p{L}|(?<!\p{L})و )(یه|یک|نه)(?![\p{L}\u200c])/gu

/**
 * The terms of a question or an exercise. With its numbers and signs, «هفت ضربدر هشت» has those of $7 \times 8$. «سه برابر» is one
 * term: where two charges are moved three times as far apart, nothing is doubled.
 */
function termsIn(text: string) {
  const written = text.replace(noNumber, ' ').replace(/(?<!\p{L})اگه(?!\p{L})/gu, 'اگر')
  const plain = latexToPlain(writeInDigits(written))
    .replaceAll('لگاریتم', 'log')
    .replace(/مجذور ([a-z])/g, '$1^2')
  const spaced = plain.replace(/\d(?=[a-zآ-ی])|[آ-ی](?=\d)/g, '$& ')
  const words = plainWords(spaced)
    .replace(/(\d) برابر/g, '$1برابر')
    .split(' ')
  // A row of letters, such as «آ گ ت», is known by those that stand side by side.
  const pairs = [...plain.matchAll(/(?<!\p{L})([آ-ی])(?= ([آ-ی])(?!\p{L}))/gu)].map(([, a, b]) => `${a} ${b}`)
  const terms = [...words.map(termOf), ...pairs, ...(plain.match(/[-+*/^]/g) ?? [])]
  return new Set(terms.filter(term => !/^\p{L}?$/u.test(term)))
}

const isWord = (term: string) => /^\p{L}{2}/u.test(term)

/** The signs of a sum. Whoever takes away adds a negative number, but taking that away is another lesson. */
function signsIn(sum: string) {
  const plain = latexToPlain(writeInDigits(sum.split('=')[0]!)).replace(/[\s()]/g, '')
  return [...new Set(plain.match(/--|[-*/^]/g) ?? ['+'])].toSorted().join()
}

/** The beginning of the lesson that drills sums with the same signs as this one. */
export function lessonOfSum(book: SampleBook, sum: string) {
  const isSuch = ({ kind, text }: BookBlock) =>
    kind === 'drill' && /^[^آ-ی]+$/.test(text) && signsIn(text) === signsIn(sum)
  const drill = exercisesOf(book).find(isSuch)
  return drill ? lessonOf(book, drill).slice(0, 1) : []
}

/** What a question may quote: an exercise of any page, and of the open one also an example or a formula. */
function quotable(block: BookBlock, isOpen: boolean) {
  if (isOpen && block.kind === 'example') return `مثال ${explanationOf(block)}`
  if (isOpen && block.kind === 'formula') return `فرمول ${explanationOf(block)}`
  return kinds.includes(block.kind) ? block.text : ''
}

/** The parts of a formula, such as 2x^2. With another factor or power it is another formula. */
const partsIn = (text: string): string[] =>
  latexToPlain(writeInDigits(text))
    .replace(/(?<=\d) (?=x)/g, '')
    .match(/\d*x(\^\d)?/g) ?? []

/** An ending may be left of a word, as in «پلاکتش». */
export const isSame = (a: string) => (b: string) =>
  a === b || (isWord(a) && Math.min(a.length, b.length) > 2 && (a.startsWith(b) || b.startsWith(a)))

/** What happens to both may not happen to one of them. */
const isOfBoth = (text: string) => /هر دو|هم .*هم |جفت| و /.test(text)

/** What is less like an exercise is asked only by who has that before her eyes. */
const alike = 0.6

/**
 * The exercises that a question asks in other words, those of the open page first. With other numbers it is another exercise. Of a
 * drill's numbers the question has all, or some that no other drill of the open page has. Fewer than three common terms may be
 * chance, unless the page or the book has nothing that comes as close. An example or a formula is quoted by its numbers.
 */
export function exercisesLike(book: SampleBook, question: string, { page, resourceId }: AskedContext) {
  const asked = [...termsIn(question)]
  const subject = subjectOf(question)
  const isHere = isChosenPlace({ page, resourceId })
  const score = searchBook(book, question)[0]?.score ?? 0
  const isExplained = !/اگ[هر]/.test(question) && (asksWhatIs(question) || score >= sure)
  const texts = blocksOf(book).map(block => quotable(block, isHere(block.place)))
  const found = createSearch(texts.map(text => ({ text, names: [text] })))(question)
  const closer = found
    .filter(one => subject.length > 1 && one.score > Math.max(score, probable))
    .map(({ index }) => index)
  const like = blocksOf(book)
    .flatMap((block, index) => {
      const terms = [...termsIn(texts[index]!)]
      const common = asked.filter(term => terms.some(isSame(term)))
      const isWhole = block.kind !== 'drill' || terms.every(term => isWord(term) || common.includes(term))
      const isAbout = common.some(term => !isWord(term) || (kinds.includes(block.kind) && subject.some(isSame(term))))
      const likeness = common.length / Math.sqrt(asked.length * terms.length)
      const here = Number(isHere(block.place))
      if (/هر دو/.test(block.text) && !isOfBoth(question)) return []
      const isFew = here ? isExplained && kinds.includes(block.kind) : !closer.includes(index)
      const isLike = common.length > (isFew ? 2 : 1) && (here || !isFew || likeness > alike)
      const isSameFormula =
        block.kind !== 'drill' || partsIn(question).every(part => partsIn(block.text).includes(part))
      const isSameSum = isSameFormula && asked.every(term => isWord(term) || common.includes(term)) && (here || isWhole)
      return isLike && isAbout && isSameSum ? [{ ...block, likeness, here, isWhole, isSure: common.length > 2 }] : []
    })
    .toSorted((a, b) => b.here - a.here || b.likeness - a.likeness)
  const [partly, another] = like.filter(({ isWhole }) => !isWhole)
  return like.filter(one => one.isWhole || (one === partly && !another))
}

/** Whoever wants one of these may say how many, and asks for none of the book's own. */
const made: readonly Wish[] = ['quiz', 'testQuestion', 'problem', 'podcast', 'app']

/**
 * The exercise that is asked for by its number, as the next one after that of the last answer, or in other words. Who doesn't go by
 * the printed numbers counts on the page.
 */
export function exerciseMeant(book: SampleBook, request: ChatRequest) {
  const question = questionIn(request)
  const isPointedAt = /(این|همین) (سوال|پرسش|تمرین|مسیله)/.test(plainWords(question))
  if (made.includes(wishOf(question)) && !isPointedAt) return undefined
  const all = exercisesOf(book)
  // She may have asked something about the last one before she goes on.
  const told = request.messages
    .slice(-4)
    .map(textOf)
    .findLast(said => all.some(({ text }) => said.includes(`**${text}**`)))
  const last = all.findLastIndex(({ text }) => told?.includes(`**${text}**`))
  const [step] = /(?<!\p{L})(بعدی|قبلی|(?<=(سوال|تمرین|پرسش) )(بعد|قبل))/u.exec(plainWords(question)) ?? []
  if (step && last >= 0) return all[last + (step.startsWith('بعد') ? 1 : -1)]
  const pages = facingPages(placeIn(book, question, request.context))
  const [here = [], ...beside] = pages.map(isThere => all.filter(({ place }) => isThere(place)))
  // «سومی» alone is an exercise, but in «زاویهٔ سومی» it isn't.
  const isNamed = /سوال|پرسش|تمرین|مسیله|شماره/.test(plainWords(question)) || !subjectOf(question).length
  const number = isNamed ? exerciseNumber(question, -1) : undefined
  const isNumbered = (exercise: { number: number }) => exercise.number === number
  const numbered =
    number === -1 ? here.at(-1) : (here.find(isNumbered) ?? here[number! - 1] ?? beside.flat().find(isNumbered))
  if (numbered) return numbered
  if (isOffered(question) || calculate(foldPersianDigits(question))) return undefined
  // «مسئلهٔ آب رو حل کن» names the only one of the page that speaks of it.
  const isNamedBy = isPointedAt || (isNamed && wishOf(question) === 'solution')
  const subject = isNamedBy ? subjectOf(question) : []
  const named = here.filter(({ text }) => [...termsIn(text)].some(term => subject.some(isSame(term))))
  const [only] = named.length === 1 ? named.map(exercise => ({ ...exercise, isSure: true })) : []
  const [best = only] = exercisesLike(book, question, request.context)
  // A further question may be about the last answer, and who asks on about an exercise has read its solution.
  if (!best?.isSure && request.messages.length > 1) return undefined
  return told?.includes(`**${best?.text}**`) ? undefined : best
}
