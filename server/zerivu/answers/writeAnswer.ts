import { toPersianDigits } from '@/core/format/persian'
import type { ApiServer } from '../../core/server'
import type { Account } from '../../core/state'
import { answerAsCounsellor, comfort } from '../../counsel/answerAsCounsellor'
import { costs } from '../../economy/rules'
import { close, explanationIn, searchBook } from '../../library/bookSearch'
import { searchGeneral } from '../../library/generalSearch'
import { plainWords } from '../../library/plainWords'
import { findSampleBook } from '../../library/sampleBooks'
import { subjectOf } from '../../library/subject'
import { learnFromChat } from '../../memory/learnFromChat'
import { offerPodcast } from '../../podcasts/offers'
import { type ChatRequest, furtherQuestionPrice, hasPhoto, questionIn, questionsIn, toldIn } from '../chatRequest'
import { firstAnswer } from '../firstAnswer'
import { ifHurt } from '../ifHurt'
import {
  giveExperiment,
  giveProblems,
  giveQuiz,
  giveTestQuestion,
  giveWorkedExample,
  offerQuiz,
  solveExercises,
  solveRepeated,
  tellSolution,
} from './exercises'
import { answerFromBook } from './fromBook'
import { teachLesson, walkThrough } from './lessonAnswers'
import { type Asked, meaningOf } from './meaning'
import { findNothing, offerPassages, workOutSum } from './offers'
import { pointsHere } from './places'
import type { TutorAnswer } from './tutorAnswer'
import { type Wish, wishOf } from './wishes'

// There is no language model here. `wishes.ts` says what a message wants, `meaning.ts` of which subject and place, and the map
// below what answers it. Whatever wants an explanation is looked up in the sample books, in the order of `fromBook.ts`. Only the text
// of an exercise and the name of an experiment come before the map.

const unreadPhoto = 'اینجا نمی‌تونم عکس رو بخونم. متن سؤال رو برام بنویس تا از روی کتاب جوابش رو پیدا کنم.'

/** Begins the answer to a question that came with a photo. */
export const fromText = 'عکست رو اینجا نمی‌تونم بخونم، پس از روی متن جواب می‌دم.'

const numbered = /^\s*([۰-۹\d]+)\s*[).\-–]\s*(.+)$/gm

const asksOnlyWhat = /^((خب|حالا|پس|یعنی|من) )*(چی ?کار|چکار) کنم$/

type Answer = (asked: Asked) => TutorAnswer | null

const say = (text: string) => (): TutorAnswer => ({ text, free: true })

/** A card, if the app can draw it and the book knows what it shall be about. */
const card =
  (kind: string, give: Answer): Answer =>
  asked =>
    asked.request.cards.includes(kind) && isInBook(asked) ? give(asked) : null

/**
 * What answers each wish. Where it returns null, or nothing stands here, the answer comes from the book. How simple or long that
 * shall be is seen in `goOn.ts` and `quoteBook.ts`.
 */
const answers: Partial<Record<Wish, Answer>> = {
  tutor: say(
    'من آدم نیستم؛ یه برنامه‌ام که فقط از روی کتاب‌هات جواب می‌ده. یه موضوع یا شمارهٔ صفحه بگو، یا بنویس «آزمونک بگیر».',
  ),
  app: say(
    `هر جواب از کتاب ${toPersianDigits(costs.chat)} ولمور داره و ولمورت خودش پر می‌شه. کتابت رو پایین همین صفحه عوض کن.`,
  ),
  tired: say('خسته نباشی! یه کم استراحت کن؛ هر وقت برگشتی، از همین‌جا ادامه می‌دیم.'),
  // «سلام، سرعت پیام عصبی رو بگین» asks for something.
  greeting: ({ book, question }) =>
    searchBook(book, question).length ? null : say('سلام! هر جای کتابت گیر کردی، همون رو بپرس.')(),
  thanks: say('خواهش می‌کنم! سؤال بعدی رو هم بپرس.'),
  yes: say('چی رو بگم؟ سؤالت رو بنویس.'),
  photo: say(unreadPhoto),
  podcast: offerPodcast,
  // A verse can't be explained here, but what its figures may be can be told.
  verse: () =>
    say(
      `معنی و آرایه‌های یه بیت رو خودم نمی‌تونم پیدا کنم، ولی با این‌ها بگرد:\n\n${searchGeneral('آرایه‌های بیت')?.text}`,
    )(),
  walk: card('walk', walkThrough),
  testQuestion: giveTestQuestion,
  workedExample: card('steps', giveWorkedExample),
  problem: asked => (asked.request.cards.includes('problem') ? giveProblems(asked) : null),
  quiz: offerQuiz,
  sum: workOutSum,
  solution: asked => tellSolution(asked) ?? solveExercises(asked) ?? (asked.goesOn ? giveWorkedExample(asked) : null),
  simply: tellSolution,
  counsel: answerWorry,
  lesson: card('lesson', teachLesson),
  // The search passes over the people around a question. Who says nothing else doesn't mean the open page.
  people: asked => (asked.subject.length || pointsHere(asked.question) ? null : findNothing(asked)),
}

export function writeAnswer(server: ApiServer, student: Account, request: ChatRequest): TutorAnswer {
  const answer = answerMessage(server, student, request)
  return answer.unsure ? { ...answer, text: `${answer.text}\n\n${ifHurt}` } : answer
}

function answerMessage(server: ApiServer, student: Account, request: ChatRequest): TutorAnswer {
  const typed = questionIn(request)
  learnFromChat(student, typed)
  // «چیکار کنم؟» alone still speaks of what she said before.
  const said = wishOf(questionsIn(request).findLast(text => !asksOnlyWhat.test(plainWords(text))) ?? '')
  if (said === 'comfort' || said === 'sad') return comfort(toldIn(request), said === 'comfort')
  if (request.mode === 'counsel') {
    const said = { question: typed, earlier: questionsIn(request).slice(0, -1), told: toldIn(request) }
    return answerAsCounsellor(server, student, { ...said, hasPhoto: hasPhoto(request), cards: request.cards })
  }
  const chosen = findSampleBook(student.zerivu.book_id ?? '')
  if (!chosen) return { text: 'اول کتابت رو انتخاب کن تا از روی همون جواب بدم.', free: true }
  const asked: Asked = { ...meaningOf(request, student, chosen), server, student, request }
  if (request.pick) return answerPicked(asked)
  const unread = hasPhoto(request) ? askAboutPhoto(asked) : null
  if (unread) return unread
  if (request.action === 'quiz') return giveQuiz(asked)
  const answer = firstAnswer([solveRepeated, giveExperiment, answers[asked.wish], answerFromBook], asked)!
  if (!hasPhoto(request) || answer.free) return answer
  return { ...answer, text: `${fromText}\n\n${answer.text}` }
}

/** A place is always in the book. So is a name in «», with which cards ask for their next step. */
const isInBook = ({ book, question, subject, context }: Asked) =>
  !subject.length ||
  Boolean(context.goftarId || context.chapterId || /«.+»/.test(question)) ||
  Boolean(explanationIn(book, question))

/** How to study and to stay calm is for the counsellor, but a book on health or the mind may teach it. */
function answerWorry({ book, question, request }: Asked): TutorAnswer | null {
  const isOfLife = ['health', 'psychology'].includes(book.subject)
  const isHers = isOfLife && /(?<!\S)(کنم|دارم)(?!\S)/.test(plainWords(question))
  if (!request.cards.includes('plan') || (!isHers && explanationIn(book, question))) return null
  const found = isOfLife ? searchBook(book, question).filter(one => one.score >= close) : []
  const text = 'اینجا از روی کتابت جواب می‌دم؛ این رو مشاور بهتر بلده.'
  const { after = [], ...answer } = found.length ? offerPassages(book, found) : { text, free: true as const }
  const data = { reason: /کنکور/.test(question) ? 'konkur' : 'plan', draft: question }
  return { ...answer, after: [...after, { kind: 'counselOffer', data }] }
}

/**
 * The photo itself can't be read here. Returns null if the question can be answered without it, from what the student
 * typed or from the place that the photo shows.
 */
function askAboutPhoto({ request, wish, subject, context }: Asked): TutorAnswer | null {
  const typed = [...questionIn(request).matchAll(numbered)]
  const items = typed.map(([, id = '', text = '']) => ({ id: toPersianDigits(id), text }))
  if (request.cards.includes('pick') && items.length > 1) {
    const data = { question: 'کدوم سؤال‌ها رو جواب بدم؟', items, base: costs.image_chat, per: furtherQuestionPrice }
    return { text: '', after: [{ kind: 'pick', data }], free: true }
  }
  if (subject.length || wish === 'quiz' || Object.values(context).some(Boolean)) return null
  return { text: `عکست رسید، ولی ${unreadPhoto}`, free: true }
}

/** Answers the questions of a photo that the student has ticked. */
function answerPicked(asked: Asked): TutorAnswer {
  const { request } = asked
  const typed = questionsIn(request).flatMap(text => [...text.matchAll(numbered)])
  const answers = (request.pick ?? []).map(id => {
    const [, , question = ''] = typed.findLast(([, number = '']) => toPersianDigits(number) === id) ?? []
    const alone = { question, subject: subjectOf(question), topic: question, goesOn: false, last: null }
    return { question, ...answerFromBook({ ...asked, ...alone }) }
  })
  const text = answers.map(one => `### ${one.question}\n\n${one.text}`).join('\n\n')
  const free = answers.every(answer => answer.free) || undefined
  const unsure = answers.every(answer => answer.unsure)
  return { text, before: answers.flatMap(({ before = [] }) => before).slice(0, 1), free, unsure }
}
