import { toPersianDigits } from '@/core/format/persian'
import type { AnswerSpeed } from '@/zerivu/chat/tutorTables'
import type { FigureRef } from '@/zerivu/figures/figureRecords'
import type { ApiServer } from '../../core/server'
import { figureItem, figuresOf } from '../../figures/figures'
import { createSearch, type Passage } from '../../library/bookSearch'
import { type BookPlace, blocksOf, explanationOf, sentencesOf } from '../../library/pageTexts'
import type { SampleBook } from '../../library/sampleBooks'
import type { AskedContext } from '../chatRequest'
import { teacherOf } from '../teachers'
import { findPassages, subjectOf } from './findPassages'
import type { AnswerPart, TutorAnswer } from './tutorAnswer'

interface Asked {
  server: ApiServer
  book: SampleBook
  question: string
  context: AskedContext
  speed: AnswerSpeed | undefined
  tone: string
  /** The student's other books. One of them may know what this one doesn't. */
  others: readonly SampleBook[]
}

/** Answers with the book's own words and their pages, and says so if the book has nothing, which costs nothing. */
export function answerFromBook({ server, book, question, context, speed, tone, others }: Asked): TutorAnswer {
  // A short answer is the heart of one passage.
  const most = speed === 'fast' ? 1 : 3
  const passages = findPassages(book, question, context).slice(0, most)
  const steps = [`«${book.label}» رو باز می‌کنم`, 'دنبال صفحه‌اش می‌گردم', 'جوابت رو می‌نویسم']
  if (passages.length) {
    const figures = figuresBeside(server, book, passages, context.figureId)
    const about = `${context.quote ?? ''} ${question}`
    const text = quotePassages(book, passages, figures, { about, speed, tone })
    const { above, placed } = figureParts(figures)
    const suggestions: AnswerPart = { kind: 'suggestions', data: { items: followUps(book, passages) } }
    return { steps, text, before: [sourcesPart(passages), ...above], after: [...placed, suggestions] }
  }
  for (const other of others) {
    const found = findPassages(other, question, {}).slice(0, most)
    if (!found.length) continue
    const higherGrade = Math.min(...other.grades) > Math.max(...book.grades)
    const otherBook = { title: other.label, higherGrade }
    const figures = figuresBeside(server, other, found)
    const { above, placed } = figureParts(figures)
    return {
      steps,
      text: quotePassages(other, found, figures, { about: question, speed, tone }),
      before: [sourcesPart(found, { otherBook }), ...above],
      after: [...placed, { kind: 'bookOffer', data: { id: other.id, higherGrade } }],
    }
  }
  return {
    steps,
    text: `توی «${book.label}» چیزی دربارهٔ این پیدا نکردم، و نمی‌خوام از خودم جواب بسازم. اسم درس یا شمارهٔ صفحه‌اش رو بگو تا همون‌جا رو بگردم.`,
    free: true,
  }
}

export function sourcesPart(passages: readonly Passage[], more: object = {}): AnswerPart {
  const items = pagesOf(passages).map(({ resourceId, title, page, filePage }) => ({
    id: `${resourceId}:${filePage}`,
    kind: 'book',
    title,
    page,
    filePage,
    resourceId,
  }))
  return { kind: 'sources', data: { items, ...more } }
}

const pageKey = ({ resourceId, filePage }: BookPlace) => `${resourceId}:${filePage}`

const pagesOf = (passages: readonly Passage[]) => [
  ...new Map(passages.map(({ place }) => [pageKey(place), place])).values(),
]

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

/** These words point to the sentence before. */
const pointsBack = /(^|\s)(این|آن|همین|پس|او) /

/** The sentence that fits the question best, with those beside it and with what they point to. */
function heartOf(text: string, question: string) {
  const sentences = sentencesOf(text)
  const [fitting = 0] = createSearch(sentences)(subjectOf(question))
  let start = Math.max(0, Math.min(fitting - 1, sentences.length - 3))
  const end = start + 3
  while (start > 0 && pointsBack.test(sentences[start]!)) start -= 1
  return sentences.slice(start, end).join(' ')
}

/** A formula follows the paragraph that it belongs to, at most with a figure between them. */
function formulasOf(book: SampleBook, passages: readonly Passage[]) {
  const blocks = blocksOf(book).filter(({ kind }) => kind !== 'figure')
  return passages.flatMap(({ text }) => {
    const next = blocks[blocks.findIndex(block => explanationOf(block) === text) + 1]
    return next?.kind === 'formula' ? [`$$\n${next.latex}\n$$\n\n${next.text}`] : []
  })
}

/** The page's own questions lead on. */
function followUps(book: SampleBook, passages: readonly Passage[]) {
  const pages = pagesOf(passages)
  const asked = blocksOf(book).filter(
    ({ kind, text, place }) =>
      kind === 'question' && text.length <= 70 && pages.some(page => pageKey(page) === pageKey(place)),
  )
  return [...asked.slice(0, 2).map(({ text }) => text), `از «${pages[0]!.topic}» ازم آزمونک بگیر`]
}
