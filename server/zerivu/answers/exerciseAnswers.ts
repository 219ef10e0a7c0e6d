import { toPersianDigits } from '@/core/format/persian'
import { findTeachingCard } from '@/zerivu/cards/teachingCards'
import { searchBook } from '../../library/bookSearch'
import { type BookBlock, blocksOf } from '../../library/pageTexts'
import { type SampleBook, sampleBooks } from '../../library/sampleBooks'
import { numberOf, subjectOf } from '../../library/subject'
import { questionsOf } from '../../questions/questionBank'
import type { ChatRequest } from '../chatRequest'
import type { Meaning } from './conversation'
import { answeringPart, findPassages, isChosenPlace } from './findPassages'
import { sourcesPart } from './quotes'
import type { TutorAnswer } from './tutorAnswer'

const mostExercises = 3

const isExercise = ({ kind }: BookBlock) => kind === 'question' || kind === 'drill' || kind === 'test'

/** An exercise with its solution, or with what its lesson says about it. Returns null if the book has neither. */
function solve(book: SampleBook, block: BookBlock, length: number) {
  const { kind, place, text } = block
  if (kind === 'drill') return { place, text: `**${text}**\n\n> ${block.working}` }
  // A quote can explain something, but not calculate it.
  if (/چند|حساب کن/.test(text)) return null
  const isBeside = isChosenPlace({ chapterId: place.chapterId ?? undefined, goftarId: place.lessonId ?? undefined })
  const found = searchBook(book, text, other => Number(isBeside(other)))
  const [first, ...more] = answeringPart(book, found, '', length)
  if (!first) return null
  const quote = [first, ...more].map(passage => passage.text.replaceAll('\n', '\n>\n> ')).join('\n>\n> ')
  return { place: first.place, text: `**${text}**\n\nصفحهٔ ${toPersianDigits(first.place.page)} می‌گه:\n\n> ${quote}` }
}

/**
 * Works the exercises that the student asks for: the one that the question repeats, such as that of a quiz, or those of the
 * chosen place. They also come if a page has nothing else.
 */
export function giveExercises({ book, question, context, goesOn }: Meaning): TutorAnswer | null {
  if (/خودم حل کنم/.test(question)) return null
  // The day's challenge may be from any book.
  const all = [book, ...sampleBooks].flatMap(questionsOf)
  const explained = all.find(({ type, prompt }) => type !== 'fill_blank' && question.includes(prompt))
  if (explained) {
    const { prompt, explanation, place } = explained
    return { text: `**${prompt}**\n\n> ${explanation}`, before: [sourcesPart([{ place }])] }
  }
  const exercises = blocksOf(book).filter(isExercise)
  const repeated = exercises.find(({ text }) => question.includes(text))
  if (!repeated && (goesOn || subjectOf(question).length || context.quote || context.figureId)) return null
  const isWanted = /جواب|^(?!.*مثال).*حل|^(?!.*(تستی|بده|بساز)).*(سؤال|سوال|پرسش|تمرین|مسئله)/.test(question)
  if (!repeated && !isWanted && findPassages(book, question, context).length) return null

  const here = exercises.filter(({ place }) => isChosenPlace(context)(place))
  const number = /[آا]خر/.test(question) ? here.length : numberOf('سؤال|سوال|پرسش|تمرین|مسئله', question)
  const asked = repeated ? [repeated] : number ? here.slice(number - 1, number) : here
  const solved = asked.flatMap(block => solve(book, block, asked.length > 1 ? 1 : 2) ?? []).slice(0, mostExercises)
  if (solved.length) {
    const steps = [`«${book.label}» رو باز می‌کنم`, 'تمرین‌ها رو نگاه می‌کنم']
    const rest = asked.length > solved.length ? ['بقیه‌اش رو هم می‌خوای؟ متن هر کدوم رو بنویس.'] : []
    return { steps, text: [...solved.map(({ text }) => text), ...rest].join('\n\n'), before: [sourcesPart(solved)] }
  }
  if (!isWanted || context.page === undefined) return null
  const text = asked.length ? 'جواب این یکی رو توی کتاب پیدا نکردم.' : 'توی این صفحه چنین تمرینی نیست.'
  return { text: `${text} متن سؤال رو بنویس تا از روی درس دنبالش بگردم.`, free: true }
}

/** Tells the solution of the problem that the last answer has set, if the student asks for it. */
export function tellSolution({ messages }: ChatRequest, question: string): TutorAnswer | null {
  const answer = messages.findLast(({ role }) => role === 'assistant')
  const cards = answer?.parts.find(({ type }) => type === 'data-cards')
  const card = findTeachingCard(cards?.data, 'card-1')
  const isWanted = /جواب|حل|بلد نیستم|نمی.?(دونم|فهمم)|نفهمیدم/.test(question) && !subjectOf(question).length
  return card?.kind === 'problem' && isWanted ? { text: card.steps.join('\n\n'), free: true } : null
}
