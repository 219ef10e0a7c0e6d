import { toPersianDigits } from '@/core/format/persian'
import type { AnswerSpeed } from '@/zerivu/chat/tutorTables'
import type { FigureRef } from '@/zerivu/figures/figureRecords'
import type { ApiServer } from '../../core/server'
import { figureItem, figuresOf } from '../../figures/figures'
import { isThorough, near, type Passage, searchBook } from '../../library/bookSearch'
import { type BookPlace, blocksOf, explanationOf } from '../../library/pageTexts'
import { type SampleBook, sampleBooks } from '../../library/sampleBooks'
import { teacherOf } from '../teachers'
import type { Meaning } from './conversation'
import { solve } from './exerciseAnswers'
import { findPassages, isTold } from './findPassages'
import { recall } from './generalAnswer'
import { heartOf, pageKey, pagesOf, sourcesPart } from './quotes'
import type { AnswerPart, TutorAnswer } from './tutorAnswer'

interface Asked extends Meaning {
  server: ApiServer
  speed: AnswerSpeed | undefined
  tone: string
  /** The student's other books. One of them may know what this one doesn't. */
  others: readonly SampleBook[]
}

/**
 * Answers with the words of the book and their pages. What it lacks is told from general knowledge or another book of the
 * student's, or else offered from where it may stand. Only an answer is paid.
 */
export function answerFromBook(asked: Asked): TutorAnswer {
  const { book, question, context, others, told, topic, takesClosest } = asked
  const own = findPassages(book, question, context, { told, least: takesClosest && near })
  // Nothing is told twice. If the book has no more, a question asked again goes on as well.
  const goesOn = asked.goesOn || (!own.length && findPassages(book, question, context).length > 0)
  const general = own.some(isThorough) ? null : recall(topic, goesOn ? told : '')
  if (general) return general
  if (own.length) return quoteBook(asked, own)
  for (const other of goesOn ? [] : others) {
    const found = findElsewhere(other, asked)
    if (found.length) return quoteOtherBook(asked, other, found)
  }
  const missed = { ...asked, goesOn }
  return offerPage(missed) ?? offerBook(missed) ?? findNothing(missed)
}

/** Another book is only worth a mention if it is about the whole subject. */
const findElsewhere = (other: SampleBook, { book, topic, told, goesOn }: Asked) =>
  other === book
    ? []
    : searchBook(other, topic).filter(passage => isThorough(passage) && !(goesOn && isTold(passage, told)))

const mostQuoted = (speed: AnswerSpeed | undefined) => (speed === 'fast' ? 1 : 3)

const stepsIn = (book: SampleBook) => [`«${book.label}» رو باز می‌کنم`, 'دنبال صفحه‌اش می‌گردم', 'جوابت رو می‌نویسم']

function quoteBook({ server, book, question, context, speed, tone }: Asked, found: readonly Passage[]): TutorAnswer {
  // A short answer is the heart of one passage.
  const passages = found.slice(0, mostQuoted(speed))
  const figures = figuresBeside(server, book, passages, context.figureId)
  const about = `${context.quote ?? ''} ${question}`
  const text = quotePassages(book, passages, figures, { about, speed, tone })
  const { above, placed } = figureParts(figures)
  const suggestions: AnswerPart = { kind: 'suggestions', data: { items: followUps(book, passages) } }
  return { steps: stepsIn(book), text, before: [sourcesPart(passages), ...above], after: [...placed, suggestions] }
}

const isHigher = (other: SampleBook, book: SampleBook) => Math.min(...other.grades) > Math.max(...book.grades)

function quoteOtherBook(
  { server, book, question, speed, tone }: Asked,
  other: SampleBook,
  found: readonly Passage[],
): TutorAnswer {
  const passages = found.slice(0, mostQuoted(speed))
  const higherGrade = isHigher(other, book)
  const figures = figuresBeside(server, other, passages)
  const { above, placed } = figureParts(figures)
  return {
    steps: stepsIn(book),
    text: quotePassages(other, passages, figures, { about: question, speed, tone }),
    before: [sourcesPart(passages, { otherBook: { title: other.label, higherGrade } }), ...above],
    after: [...placed, { kind: 'bookOffer', data: { id: other.id, higherGrade } }],
  }
}

/** Offers another book, which answers only when the student says yes. */
function offerBook(asked: Asked): TutorAnswer | null {
  const { book, goesOn } = asked
  const distanceTo = ({ subject, grades }: SampleBook) =>
    Math.abs(grades[0]! - book.grades[0]!) + (subject === book.subject ? 0 : 1)
  const known = sampleBooks
    .filter(other => distanceTo(other) <= 5)
    .toSorted((a, b) => distanceTo(a) - distanceTo(b))
    .find(other => findElsewhere(other, asked).length)
  if (!known) return null
  const nothing = goesOn ? 'بیشتر از این ننوشته' : 'چیزی دربارهٔ این پیدا نکردم'
  return {
    steps: stepsIn(book),
    text: `توی «${book.label}» ${nothing}، ولی «${known.label}» ازش می‌گه. می‌خوای از روی همون جواب بدم؟`,
    after: [
      { kind: 'bookOffer', data: { id: known.id, higherGrade: isHigher(known, book) } },
      { kind: 'suggestions', data: { items: ['آره، از روی همون بگو'] } },
    ],
    free: true,
  }
}

/** Offers the page that has a part of the subject. One that has all of it and still scores low only mentions it. */
function offerPage({ book, question, context, told, goesOn }: Asked): TutorAnswer | null {
  const [closest] = goesOn ? [] : findPassages(book, question, context, { told, least: near })
  if (!closest || closest.isWhole) return null
  const { topic, page } = closest.place
  return {
    steps: stepsIn(book),
    text: `دقیقاً همین رو توی «${book.label}» پیدا نکردم. نزدیک‌ترین جا «${topic}» است؛ می‌خوای صفحهٔ ${toPersianDigits(page)} رو بگم؟`,
    after: [{ kind: 'suggestions', data: { items: ['آره، همون صفحه رو بگو'] } }],
    free: true,
  }
}

const findNothing = ({ book, goesOn }: Asked): TutorAnswer => ({
  steps: stepsIn(book),
  text: goesOn
    ? 'از این بیشتر چیزی ندارم که بگم. می‌خوای با یه آزمونک خودت رو بسنجی؟'
    : `توی «${book.label}» چیزی دربارهٔ این پیدا نکردم، و نمی‌خوام از خودم جواب بسازم. اسم درس یا شمارهٔ صفحه‌اش رو بگو تا همون‌جا رو بگردم.`,
  free: true,
})

/** The figures of the quoted pages, or the one that was asked about. */
function figuresBeside(server: ApiServer, book: SampleBook, passages: readonly Passage[], asked?: string) {
  const pages = pagesOf(passages).map(pageKey)
  const figures = figuresOf(book)
    .filter(({ place }) => pages.includes(pageKey(place)))
    .map(figure => figureItem(server, book, figure, pages.indexOf(pageKey(figure.place)) + 1))
  const wanted = figures.filter(({ id }) => id === asked)
  return wanted.length ? wanted : figures
}

/** A figure that the text places is sent after it. Until its line arrives, the app would show it above the text. */
function figureParts(figures: FigureRef[]): { above: AnswerPart[]; placed: AnswerPart[] } {
  const part: AnswerPart = { kind: 'figures', data: { items: figures } }
  return { above: figures.length > 1 ? [part] : [], placed: figures.length === 1 ? [part] : [] }
}

/**
 * Each passage brings its formula. A single figure stands below the text of its page; several have no place in the
 * answer's text, and are shown together.
 */
function quotePassages(
  book: SampleBook,
  passages: readonly Passage[],
  figures: readonly FigureRef[],
  { about, speed, tone }: { about: string; speed: AnswerSpeed | undefined; tone: string },
) {
  const pages = pagesOf(passages).map(pageKey)
  const numberOf = (place: BookPlace) => pages.indexOf(pageKey(place)) + 1
  const [single] = figures.length === 1 ? figures : []
  const lastOfFigure = passages.findLastIndex(({ place }) => numberOf(place) === single?.n)
  const quotes = passages.map(({ place, text }, index) => {
    const quoted = speed === 'fast' ? heartOf(text, about) : text
    const source = `[${toPersianDigits(numberOf(place))}](#cite-${numberOf(place)})`
    const heading = `**${place.topic}** (صفحهٔ ${toPersianDigits(place.page)}) ${source}`
    const lines = quoted.split('\n').map(line => `> ${line}`)
    const figure = index === lastOfFigure ? `\n\n[](#figure-${single!.key})` : ''
    return `${heading}\n\n${lines.join('\n>\n')}${figure}`
  })
  const formulas = formulasOf(book, passages)
  if (speed === 'fast') return [...quotes, ...formulas].join('\n\n')
  const { opening, closing } = teacherOf(tone)
  return [opening, ...quotes, ...formulas, closing].join('\n\n')
}

/** A formula follows the paragraph that it belongs to, at most with a figure between them. */
function formulasOf(book: SampleBook, passages: readonly Passage[]) {
  const blocks = blocksOf(book).filter(({ kind }) => kind !== 'figure')
  return passages.flatMap(({ text }) => {
    const next = blocks[blocks.findIndex(block => explanationOf(block) === text) + 1]
    return next?.kind === 'formula' ? [`$$\n${next.latex}\n$$\n\n${next.text}`] : []
  })
}

/** The page's own questions lead on, if the book answers them. */
function followUps(book: SampleBook, passages: readonly Passage[]) {
  const pages = pagesOf(passages)
  const asked = blocksOf(book).filter(
    block =>
      block.kind === 'question' &&
      /^.{1,69}؟$/.test(block.text) &&
      pages.some(page => pageKey(page) === pageKey(block.place)) &&
      solve(book, block),
  )
  return [...asked.slice(0, 2).map(({ text }) => text), `از «${pages[0]!.topic}» ازم آزمونک بگیر`]
}
