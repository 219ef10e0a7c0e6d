import { toPersianDigits } from '@/core/format/persian'
import type { FigureRef } from '@/zerivu/figures/figureRecords'
import type { ApiServer } from '../../core/server'
import { figureItem, figuresOf } from '../../figures/figures'
import { isDictionary, lessonOf, type Passage, simplyOf } from '../../library/bookSearch'
import { asksWhatIs, define, wordMeant } from '../../library/glossary'
import type { SampleBook } from '../../library/sampleBooks'
import { teacherOf } from '../teachers'
import type { Asked } from './meaning'
import { isHigher, quizRequest, stepsIn, suggest } from './offers'
import { isTold, requestFor } from './places'
import { pageKey, pagesOf, sourcesPart } from './quotes'
import type { AnswerPart, TutorAnswer } from './tutorAnswer'

/**
 * The part of the lesson that answers: the best passage, and then in reading order the next best, or else those that follow it.
 * A deep answer has the whole lesson. What was told before is left out.
 */
export function partOf({ book, told, request }: Asked, found: readonly Passage[]): Passage[] {
  const [best] = found
  if (!best) return []
  const isFast = request.speed === 'fast'
  const lesson = lessonOf(book, best)
  const isBest = ({ text }: Passage) => text === best.text
  const ranked = [...found, ...lesson.slice(isFast ? lesson.findIndex(isBest) : 0)].map(({ text }) => text)
  const isNew = (text: string) => lesson.some(passage => passage.text === text && !isTold(passage, told))
  const chosen = [...new Set(ranked)].filter(isNew).slice(0, isDictionary(book) ? 1 : isFast ? 3 : 9)
  return lesson.filter(({ text }) => chosen.includes(text)).toSorted((a, b) => Number(isBest(b)) - Number(isBest(a)))
}

/** Quotes the book, and says so if it isn't the chosen one. */
export function quoteBook(asked: Asked, passages: readonly Passage[]): TutorAnswer {
  const { server, chosen, book, wish, question, context, told } = asked
  const figures = figuresBeside(server, book, passages, context.figureId)
  const pictures: AnswerPart[] = figures.length ? [{ kind: 'figures', data: { items: figures } }] : []
  // A figure that the text places is sent after it. Until its line arrives, the app would show it above the text.
  const isPlaced = figures.length === 1
  const higherGrade = isHigher(book, chosen)
  const isOther = book !== chosen
  const offer: AnswerPart[] = isOther ? [{ kind: 'bookOffer', data: { id: book.id, higherGrade } }] : []
  // Who asks so wants more than the words of the book.
  const simply = ['simply', 'simpler', 'example'].includes(wish) && passages[0] ? simplyOf(passages[0]) : ''
  const term = asksWhatIs(question) ? wordMeant(book, question) : undefined
  const sources = sourcesPart(
    [...passages, ...(term ? [term] : [])],
    isOther ? { otherBook: { title: book.label, higherGrade } } : {},
  )
  return {
    steps: stepsIn(chosen),
    text: [term ? define(term) : '', told.includes(simply) ? '' : simply, quotePassages(asked, passages, figures)]
      .join('\n\n')
      .trim(),
    before: [sources, ...(isPlaced ? [] : pictures)],
    after: [...(isPlaced ? pictures : []), ...offer, suggest(followUps(asked, passages))],
  }
}

/** What the lesson says beyond the answer leads on, and then a quiz. */
function followUps({ told, chosen, book }: Asked, passages: readonly Passage[]) {
  const [first] = passages
  if (!first) return []
  const said = [told, ...passages.map(({ text }) => text)].join('\n')
  const rest = lessonOf(book, first).filter(passage => !isTold(passage, said))
  const other = book === chosen ? undefined : book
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

/** A single figure stands below the text of its page; several have no place in the answer's text, and are shown together. */
function quotePassages({ request, student }: Asked, passages: readonly Passage[], figures: readonly FigureRef[]) {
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
  if (request.speed === 'fast') return quotes.join('\n\n')
  const { opening, closing } = teacherOf(student.zerivu.tone)
  return [opening, ...quotes, closing].join('\n\n')
}
