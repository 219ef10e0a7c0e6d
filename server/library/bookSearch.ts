import { foldDigits } from '@/core/format/foldDigits'
import { writeInDigits } from '@/zerivu/cards/checker/numberWords'
import { catalog } from './catalog'
import { type BookPlace, blocksOf, explanationOf, sentencesOf } from './pageTexts'
import { plainWords } from './plainWords'
import type { SampleBook } from './sampleBooks'
import { searchTerms, termOf, wordsOf } from './searchTerms'
import { isAspect, subjectOf } from './subject'
import { subjectIndex } from './subjectIndex'
import { isKnown, weightOf } from './vocabulary'

/** A part of a lesson as it can be quoted: what stands below one heading, or a note. */
export interface Passage {
  place: BookPlace
  heading: string
  text: string
}

interface Searched {
  text: string
  /** What the text explains, in a few words each. */
  names?: readonly string[]
}

interface Found {
  index: number
  /** How well it answers, from 0 to 1. */
  score: number
}

/**
 * Returns a search for the texts that speak of a question's subject, best first. What counts is how much of the subject the
 * names of a text have, how close the closest of them is, and a little how much the text itself says of it. Each text's
 * importance multiplies its score, and an importance of 0 leaves it out.
 */
export function createSearch(texts: readonly Searched[]) {
  const entries = texts.map(({ text, names = [] }) => {
    const terms = names.map(name => new Set(searchTerms(name)))
    return { words: searchTerms(text), names: terms, named: new Set(terms.flatMap(name => [...name])) }
  })
  const weigh = (terms: Iterable<string>) => [...terms].reduce((total, term) => total + weightOf(term) ** 2, 0)
  return (question: string, importanceOf = (_index: number) => 1): Found[] => {
    const subject = subjectOf(question)
    // A single common word, as in «خودش خوب میشه؟», is no whole subject.
    const whole = Math.max(
      5,
      subject.reduce((total, term) => total + weightOf(term), 0),
    )
    const shareOf = (partOf: (term: string) => number) =>
      subject.reduce((total, term) => total + weightOf(term) * partOf(term), 0) / whole
    function closenessOf(name: ReadonlySet<string>) {
      const common = weigh(subject.filter(term => name.has(term)))
      return common && common / Math.sqrt(weigh(subject) * weigh(name))
    }
    const found = entries.map(({ words, names, named }, index) => {
      const inNames = shareOf(term => Number(named.has(term)))
      const inText = shareOf(term => {
        const count = words.filter(word => word === term).length
        return count / (count + 0.3)
      })
      const score = (inNames + Math.max(0, ...names.map(closenessOf)) + 0.3 * inText) / 2.3
      return { index, score: importanceOf(index) * score }
    })
    return found.filter(({ score }) => score > 0).toSorted((a, b) => b.score - a.score)
  }
}

type Titled = Pick<Passage, 'heading' | 'place'>

const indexed = ({ heading, place }: Titled) => subjectIndex.get(`${place.resourceId} ${heading}`)

/** What a passage explains, by its titles and the subject index. */
export const namesOf = (passage: Titled) => [passage.heading, passage.place.topic, ...(indexed(passage)?.names ?? [])]

const titles = new Map(catalog.flatMap(({ topics }) => topics.map(({ id, label }) => [id, label] as const)))

/** A single word stands alone in a title or in the subject index where it is explained, and beside others where it is only used. */
export function explains(passage: Titled, question: string) {
  const [word, ...others] = subjectOf(question)
  const isWhole = (terms: string[]) => terms.length > 0 && terms.every(term => !word || term === word)
  const names = [...namesOf(passage), titles.get(passage.place.chapterId ?? '') ?? '']
  return others.length > 0 || names.map(searchTerms).some(isWhole)
}

/** «یک», «نه» and «چند» are seldom numbers. */
const numbers =
  /[\d۰-۹]|(?<!\p{L})(دو|سه|چهار|پنج|هفت|هشت|بیست|سی|چهل|پنجاه|صد|هزار|میلیون|میلیارد|نصف|چند (ثانیه|دقیقه|ساعت|روز|هفته|ماه|سال|سانتی|متر|گرم))(?!\p{L})/u

const rarestOf = (subject: readonly string[]) =>
  subject.filter(isKnown).toSorted((a, b) => weightOf(b) - weightOf(a))[0] ?? ''

/** A term to calculate with, such as 2x, x^2 and 3 + 5, but not H2O. */
const ownFormula = /(?<![a-z\d])\d+ ?[a-z](?![a-z])|\^|[=+*/]\s*\d/i

/** Tells whether a question brings a formula, or numbers that a text doesn't have. What the text says of others is no result. */
export function bringsNumbers(question: string, text = '') {
  const written: string[] = writeInDigits(text).match(/\d+/g) ?? []
  const brought = plainWords(question).match(/(?<!\S)\d+(?!\S)/g) ?? []
  // «۳ حالت ماده چیه» wants no result.
  const isSum = brought.length > 1 || /چند|چقد/.test(question)
  return ownFormula.test(foldDigits(question)) || (isSum && brought.some(number => !written.includes(number)))
}

/** Tells whether a text has a number for «چند» and «کی». Beside other words it counts something else. */
export function tellsNumber(text: string, question: string) {
  if (!/چند|چقد|(?<!\p{L})کی (?!بود|هست)/u.test(question)) return true
  // «چند تا استخوان» wants a number of bones, and not that of their ends.
  const [, counted] = /(?<!\p{L})چند ?تا (\p{L}+)/u.exec(question) ?? []
  const before = text.split(` ${counted}`).slice(0, -1)
  const rarest = rarestOf(subjectOf(question))
  const told = counted
    ? before.map(part => part.split(' ').slice(-3).join(' '))
    : sentencesOf(text).filter(sentence => ['', ...searchTerms(sentence)].includes(rarest))
  return told.some(part => numbers.test(part))
}

/** Tells whether a text has the numbers that a question brings and wants. */
export const hasNumbers = (text: string, question: string) =>
  !bringsNumbers(question, text) && tellsNumber(text, question)

/** Tells whether a sentence has the rarest word of a question, and its numbers. */
export const tellsOf = (text: string, question: string) =>
  hasNumbers(text, question) && searchTerms(text).includes(rarestOf(subjectOf(question)))

/** Tells whether a passage has all that is asked for: its numbers, the rarest word, and a formula for «فرمول». */
export function answers(passage: Passage, question: string) {
  const { text } = passage
  // A short name is another word for what the text says. A longer one is an occasion for it, and may want more than it says.
  const names = namesOf(passage).filter(name => name === passage.heading || name.split(' ').length < 3)
  const has = searchTerms(`${names.join(' ')} ${simplyOf(passage)} ${text} ${text.includes('$') ? 'فرمول' : ''}`)
  // A place can't be told from other words.
  if (question.includes('کجا')) return false
  return (
    hasNumbers(text, question) && ['', ...has].includes(rarestOf(subjectOf(question))) && explains(passage, question)
  )
}

/** What a passage says, in simple words and with an example. */
export const simplyOf = (passage: Titled) => indexed(passage)?.simply ?? ''

interface BookIndex {
  passages: Passage[]
  /** The terms of all of them. */
  terms: ReadonlySet<string>
  search: ReturnType<typeof createSearch>
}

/** A dictionary has nothing but its terms. */
export const isDictionary = (book: SampleBook) => blocksOf(book).every(({ kind }) => kind === 'term')

const indexes = new Map<SampleBook, BookIndex>()

/**
 * Each passage is found by its own words, those of its captions and its titles. Tests, exercises, reviews and the glossary are
 * left out, because their few words would often win over the passage that explains them.
 */
function buildIndex(book: SampleBook): BookIndex {
  const blocks = blocksOf(book)
  const parts: (Passage & { captions: string })[] = []
  let heading = ''
  for (const block of blocks) {
    const { place, kind, text } = block
    const last = parts.at(-1)
    const isSameLesson = last?.place.topic === place.topic
    if (kind === 'heading') heading = text
    else if (!isSameLesson) heading = place.topic
    if (kind === 'figure' && isSameLesson) last.captions += ` ${text}`
    if (kind === 'figure' || !(isDictionary(book) || explanationOf(block))) continue
    const title = 'title' in block ? block.title : heading
    const explanation = 'title' in block ? text : explanationOf(block)
    if (isSameLesson && last.heading === title && last.place.page === place.page) last.text += `\n${explanation}`
    else parts.push({ place, heading: title, text: explanation, captions: '' })
  }
  const texts = parts.map(part => ({ text: `${part.text} ${part.captions}`, names: namesOf(part) }))
  const terms = new Set(texts.flatMap(({ text, names }) => [text, ...names]).flatMap(searchTerms))
  return { passages: parts, terms, search: createSearch(texts) }
}

function indexOf(book: SampleBook): BookIndex {
  const index = indexes.get(book) ?? buildIndex(book)
  indexes.set(book, index)
  return index
}

/** Everything in the book that explains something, in reading order. */
export const passagesOf = (book: SampleBook): readonly Passage[] => indexOf(book).passages

/** The whole lesson of a passage, in reading order. */
export const lessonOf = (book: SampleBook, { place }: Pick<Passage, 'place'>) =>
  passagesOf(book).filter(other => other.place.resourceId === place.resourceId && other.place.topic === place.topic)

export interface FoundPassage extends Passage {
  score: number
}

/** What scores as much is so surely the answer that it may be charged for. */
export const sure = 0.8
/** What scores as much is most likely the answer. */
export const probable = 0.7
/** What scores less has only a few words of the question. */
export const close = 0.4
/** What scores so little may still be what was meant. */
const near = 0.15

/**
 * Tells whether a text says what makes the subject, as «لوزالمعده انسولین می‌ریزد» does. Who asks where something is made isn't helped
 * by what else is said of it.
 */
function tellsMaker(text: string, question: string) {
  const made = subjectOf(question)
  const words = wordsOf(text).filter(word => word !== 'را')
  return words.some((word, index) => /^می(ساز|ریز)/.test(word) && made.includes(termOf(words[index - 1] ?? '')))
}

/** The passages that speak of a question's subject, best first. */
export function searchBook(
  book: SampleBook,
  question: string,
  importanceOf = (_place: BookPlace) => 1,
): FoundPassage[] {
  const { passages, search } = indexOf(book)
  const isOfMaker = /کجا (ساخته|درست|تولید|ترشح)/.test(question)
  const weightAt = (index: number) => (isOfMaker && tellsMaker(passages[index]!.text, question) ? 1.5 : 1)
  return search(question, index => weightAt(index) * importanceOf(passages[index]!.place))
    .filter(({ score }) => score >= near)
    .map(({ index, score }) => ({ ...passages[index]!, score }))
}

/** «نادر شاه کی بود» asks for this one, and not for another that shares a word with it. */
const asksForOne = /(?<!\p{L})[کچ]ی(ه|ست)?( بود)?[؟?\s]*$/u

/** A term of this weight is so rare that it says by itself what is meant. */
const rare = 6.5

const days = /(?<!\p{L})(امروز|امشب|فردا|دیروز|دیشب)(?!\p{L})/u

/** One common word, such as that of «قانون هوک», isn't enough if the book doesn't have the rarer one at all. */
export function isAbout(book: SampleBook, passage: Titled, question: string) {
  // Nor is it enough for what happens on a day, as in «فردا بارون میاد؟».
  const isOfDay = days.test(question)
  const subject = subjectOf(question.replace(days, ' ')).filter(term => !isAspect(term))
  const names = namesOf(passage).map(searchTerms)
  const [[found = '', ...more] = []] = names
    .map(name => subject.filter(term => name.includes(term)))
    .toSorted((a, b) => b.length - a.length || weightOf(b[0] ?? '') - weightOf(a[0] ?? ''))
  const { terms } = indexOf(book)
  const isRarer = (term: string) => /^\p{L}{2,}$/u.test(term) && (!isKnown(term) || weightOf(term) > weightOf(found))
  return (
    more.length > 0 ||
    (weightOf(found) > rare && !asksForOne.test(question)) ||
    (!isOfDay && !subject.some(term => !terms.has(term) && isRarer(term)))
  )
}

/** The passage that comes first for a question, if it surely explains its subject. */
export function explanationIn(book: SampleBook, question: string, least = probable): FoundPassage | undefined {
  const [best] = searchBook(book, question)
  return best && best.score >= least && explains(best, question) && isAbout(book, best, question) ? best : undefined
}
