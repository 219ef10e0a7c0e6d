import { toPersianDigits } from '@/core/format/persian'
import type { AnswerSpeed } from '@/zerivu/chat/tutorTables'
import type { FigureRef } from '@/zerivu/figures/figureRecords'
import type { ApiServer } from '../../core/server'
import { figureItem, figuresOf } from '../../figures/figures'
import { enough, type Passage, passagesOf, searchBook, thorough } from '../../library/bookSearch'
import { blocksOf } from '../../library/pageTexts'
import { type SampleBook, sampleBooks } from '../../library/sampleBooks'
import { subjectOf } from '../../library/subject'
import { teacherOf } from '../teachers'
import type { Meaning } from './conversation'
import { answeringPart, findPassages, isTold, lessonOf, pointsHere, requestFor } from './findPassages'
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
 * student's. Where the tutor is unsure, it offers what it has found, and only an answer is paid.
 */
export function answerFromBook(asked: Asked): TutorAnswer {
  const { book, question, context, told, others, named } = asked
  if (asked.goesOn) return goOn(asked)
  const from = named ?? book
  const found = findPassages(from, question, named ? {} : context)
  const best = found[0]?.score ?? 0
  const general = best < thorough && recall(question, told)
  if (general) return general
  if (best >= enough) return isTold(found[0]!, told) ? pointBack(asked, found[0]!) : quoteBook(asked, from, found)
  for (const other of others) {
    const elsewhere = findElsewhere(other, question)
    if (elsewhere.length) return quoteBook(asked, other, elsewhere)
  }
  if (found[0]) return isTold(found[0], told) ? pointBack(asked, found[0]) : offerPassages(book, found)
  return offerNextPage(asked) ?? offerBook(asked) ?? findNothing(book)
}

/** Another book is only worth a mention if it is about the whole subject. */
const findElsewhere = (other: SampleBook, question: string) =>
  searchBook(other, question).filter(({ score }) => score >= thorough)

/** How many parts of a lesson are quoted. A deep answer has the whole lesson. */
const mostQuoted = (speed: AnswerSpeed | undefined) => (speed === 'fast' ? 3 : 9)

const stepsIn = (book: SampleBook) => [`«${book.label}» رو باز می‌کنم`, 'دنبال صفحه‌اش می‌گردم', 'جوابت رو می‌نویسم']

const isHigher = (other: SampleBook, book: SampleBook) => Math.min(...other.grades) > Math.max(...book.grades)

/** Quotes the chosen book, or else another one, and then says so. */
function quoteBook(asked: Asked, from: SampleBook, found: readonly Passage[]): TutorAnswer {
  const { server, book, context, told, speed, tone } = asked
  const passages = answeringPart(from, found, told, mostQuoted(speed))
  const figures = figuresBeside(server, from, passages, context.figureId)
  const { above, placed } = figureParts(figures)
  const higherGrade = isHigher(from, book)
  const isOther = from !== book
  const offer: AnswerPart[] = isOther ? [{ kind: 'bookOffer', data: { id: from.id, higherGrade } }] : []
  const sources = sourcesPart(passages, isOther ? { otherBook: { title: from.label, higherGrade } } : {})
  return {
    steps: stepsIn(book),
    text: quotePassages(passages, figures, { speed, tone }),
    before: [sources, ...above],
    after: [...placed, ...offer, suggest(followUps(asked, from, passages))],
  }
}

const suggest = (items: string[]): AnswerPart => ({ kind: 'suggestions', data: { items } })

const quizRequest = (passage: Passage) => `از «${passage.place.topic}» ازم آزمونک بگیر`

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

/** What a further question may want of the lesson, and how its text looks. */
const furtherWishes: [wish: RegExp, look: RegExp][] = [
  [/فرمول/, /^\$.*=/m],
  [/مثال|عددی/, /(^|\s)(مثل|مثلاً|مانند)\s|\d.*؟$/m],
]

/** Goes on with the last lesson, for a question that names nothing, such as «چرا؟» or «مثال بزن». */
function goOn(asked: Asked): TutorAnswer {
  const { book, question, context, told, topic } = asked
  const nothingMore = 'از این بیشتر چیزی ندارم که بگم.'
  const lesson = findPassages(book, '', context)
  const [first] = lesson
  if (!first) {
    // The last answer came from no book, but the book may touch on its subject.
    const found = findPassages(book, topic, {})
    return found.length ? offerPassages(book, found, nothingMore) : { text: nothingMore, free: true }
  }
  const next = lesson.findLastIndex(passage => isTold(passage, told)) + 1
  const left = [...lesson.slice(next), ...lesson.slice(0, next)].filter(passage => !isTold(passage, told))
  if (/ساد[هت]|نفهم|متوجه|گیج/.test(question)) return simplify(asked, left[0], first)
  const look = furtherWishes.find(([wish]) => wish.test(question))?.[1]
  const fitting = left.find(({ text }) => !look || look.test(text))
  if (fitting) return quoteBook(asked, book, [fitting])
  const known = look && lesson.find(({ text }) => look.test(text))
  if (!look || !known) return offerMore(nothingMore, left[0], first)
  const lines = known.text.split('\n')
  return pointBack(asked, known, lines.slice(lines.findIndex(line => look.test(line))).join('\n'))
}

/** The glossary says in one sentence what a word means. The tutor has no simpler words of its own. */
function simplify({ book, topic, told }: Asked, more: Passage | undefined, first: Passage): TutorAnswer {
  const subject = subjectOf(topic)
  const isMeant = (words: readonly string[]) => words.length > 0 && words.every(word => subject.includes(word))
  const term = blocksOf(book).find(
    block => block.kind === 'term' && !told.includes(block.text) && isMeant(subjectOf(block.title)),
  )
  if (term?.kind !== 'term') return offerMore('من فقط جمله‌های کتابت رو دارم و ساده‌تر از این ننوشته.', more, first)
  return { ...offerMore(`**${term.title}** یعنی ${term.text}`, more, first), before: [sourcesPart([term])] }
}

/** Offers what is left of the lesson, or else a quiz on it. */
const offerMore = (text: string, more: Passage | undefined, first: Passage): TutorAnswer => ({
  text: `${text} ${more ? `می‌خوای «${more.heading}» رو هم بگم؟` : 'می‌خوای با یه آزمونک خودت رو بسنجی؟'}`,
  after: [suggest([more ? requestFor(more) : quizRequest(first)])],
  free: true,
})

/** What was told already is not sold again. */
function pointBack(
  { book, question, told }: Asked,
  passage: Passage,
  quote = heartOf(passage.text, question),
): TutorAnswer {
  const [more] = lessonOf(book, passage).filter(other => !isTold(other, told))
  return {
    text: `بالاتر دربارهٔ این گفتم:\n\n> ${quote.replaceAll('\n', '\n>\n> ')}`,
    before: [sourcesPart([passage])],
    after: [suggest([more ? requestFor(more) : quizRequest(passage)])],
    free: true,
  }
}

/** Offers the passages that come closest. «آره» takes the first. */
export function offerPassages(book: SampleBook, found: readonly Passage[], reason?: string): TutorAnswer {
  const offered = found.slice(0, 3)
  const [{ heading, place }] = offered as [Passage]
  return {
    steps: stepsIn(book),
    text: `${reason ?? `دقیقاً همین رو توی «${book.label}» پیدا نکردم.`} نزدیک‌ترین جا «${heading}» است؛ می‌خوای صفحهٔ ${toPersianDigits(place.page)} رو بگم؟`,
    after: [suggest([...new Set(offered.map(passage => requestFor(passage)))])],
    free: true,
  }
}

/** A page with nothing but a picture or a chapter's title is followed by one that says something. */
function offerNextPage({ book, question, context }: Asked): TutorAnswer | null {
  const { page, resourceId } = context
  if (page === undefined || (subjectOf(question).length && !pointsHere(question))) return null
  const next = passagesOf(book).find(
    ({ place }) => place.page > page && (!resourceId || place.resourceId === resourceId),
  )
  return next ? offerPassages(book, [next], 'این صفحه متنی نداره که توضیحش بدم.') : null
}

/** Offers another book, which answers only when the student says yes. */
function offerBook({ book, question }: Asked): TutorAnswer | null {
  const distanceTo = ({ subject, grades }: SampleBook) =>
    Math.abs(grades[0]! - book.grades[0]!) + (subject === book.subject ? 0 : 1)
  const known = sampleBooks
    .filter(other => other !== book && distanceTo(other) <= 5)
    .toSorted((a, b) => distanceTo(a) - distanceTo(b))
    .find(other => findElsewhere(other, question).length)
  if (!known) return null
  const [best] = findElsewhere(known, question)
  return {
    steps: stepsIn(book),
    text: `توی «${book.label}» چیزی دربارهٔ این پیدا نکردم، ولی «${known.label}» ازش می‌گه. می‌خوای از روی همون جواب بدم؟`,
    after: [
      { kind: 'bookOffer', data: { id: known.id, higherGrade: isHigher(known, book) } },
      suggest([requestFor(best!, known)]),
    ],
    free: true,
  }
}

const findNothing = (book: SampleBook): TutorAnswer => ({
  steps: stepsIn(book),
  text: `توی «${book.label}» چیزی دربارهٔ این پیدا نکردم، و نمی‌خوام از خودم جواب بسازم. اسم درس یا شمارهٔ صفحه‌اش رو بگو تا همون‌جا رو بگردم.`,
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
