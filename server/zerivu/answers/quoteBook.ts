import { toPersianDigits } from '@/core/format/persian'
import type { AnswerSpeed } from '@/zerivu/chat/tutorTables'
import type { FigureRef } from '@/zerivu/figures/figureRecords'
import type { ApiServer } from '../../core/server'
import { figureItem, figuresOf } from '../../figures/figures'
import { isDictionary, type Passage, simplyOf } from '../../library/bookSearch'
import type { SampleBook } from '../../library/sampleBooks'
import { teacherOf } from '../teachers'
import type { Asked } from './conversation'
import { answeringPart, isTold, lessonOf, requestFor } from './findPassages'
import { isHigher, quizRequest, stepsIn, suggest } from './offers'
import { pageKey, pagesOf, sourcesPart } from './quotes'
import type { AnswerPart, TutorAnswer } from './tutorAnswer'

/** A deep answer has the whole lesson. */
export const partOf = ({ told, speed }: Asked, from: SampleBook, found: readonly Passage[]) =>
  answeringPart(from, found, told, isDictionary(from) ? 1 : speed === 'fast' ? 3 : 9)

/** Quotes the chosen book, or else another one, and then says so. */
export function quoteBook(asked: Asked, from: SampleBook, passages: readonly Passage[]): TutorAnswer {
  const { server, book, question, context, speed, tone } = asked
  const figures = figuresBeside(server, from, passages, context.figureId)
  const { above, placed } = figureParts(figures)
  const higherGrade = isHigher(from, book)
  const isOther = from !== book
  const offer: AnswerPart[] = isOther ? [{ kind: 'bookOffer', data: { id: from.id, higherGrade } }] : []
  const simply = /ساد[هت]|مثال|فهم/.test(question) && passages[0] ? simplyOf(passages[0]) : ''
  const sources = sourcesPart(passages, isOther ? { otherBook: { title: from.label, higherGrade } } : {})
  return {
    steps: stepsIn(book),
    text: [simply, quotePassages(passages, figures, { speed, tone })].join('\n\n').trim(),
    before: [sources, ...above],
    after: [...placed, ...offer, suggest(followUps(asked, from, passages))],
  }
}

/** What the lesson says beyond the answer leads on, and then a quiz. */
function followUps({ told, book }: Asked, from: SampleBook, passages: readonly Passage[]) {
  const [first] = passages
  if (!first) return []
  const rest = lessonOf(from, first).filter(
    passage => !isTold(passage, told) && !passages.some(({ text }) => text === passage.text),
  )
  const other = from === book ? undefined : from
  const requests = [...new Set(rest.map(passage => requestFor(passage, other)))]
  return [...requests.slice(0, 2), ...(other ? [] : [quizRequest(first)])]
}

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

/** A single figure stands below the text of its page; several have no place in the answer's text, and are shown together. */
function quotePassages(
  passages: readonly Passage[],
  figures: readonly FigureRef[],
  { speed, tone }: { speed: AnswerSpeed | undefined; tone: string },
) {
  const pages = pagesOf(passages).map(pageKey)
  const numberOf = ({ place }: Passage) => pages.indexOf(pageKey(place)) + 1
  const [single] = figures.length === 1 ? figures : []
  const lastOfFigure = passages.findLastIndex(passage => numberOf(passage) === single?.n)
  const quotes = passages.map((passage, index) => {
    const source = `[${toPersianDigits(numberOf(passage))}](#cite-${numberOf(passage)})`
    const heading = `**${passage.heading}** (صفحهٔ ${toPersianDigits(passage.place.page)}) ${source}`
    const lines = passage.text.split('\n').map(line => `> ${line}`)
    const figure = index === lastOfFigure ? `\n\n[](#figure-${single!.key})` : ''
    return `${heading}\n\n${lines.join('\n>\n')}${figure}`
  })
  if (speed === 'fast') return quotes.join('\n\n')
  const { opening, closing } = teacherOf(tone)
  return [opening, ...quotes, closing].join('\n\n')
}
