import { foldPersianDigits } from '@/core/format/foldDigits'
import { toPersianDigits } from '@/core/format/persian'
import type { ApiServer } from '../../core/server'
import type { Account } from '../../core/state'
import { answerAsCounsellor } from '../../counsel/answerAsCounsellor'
import { costs } from '../../economy/rules'
import { findBook } from '../../library/catalog'
import { findSampleBook } from '../../library/sampleBooks'
import { learnFromChat } from '../../memory/learnFromChat'
import { offerPodcast } from '../../podcasts/offers'
import { type ChatRequest, furtherQuestionPrice, hasPhoto, questionIn, questionsIn } from '../chatRequest'
import { answerFromBook } from './bookAnswer'
import { type CardRequest, giveProblems, giveQuiz, giveTestQuestion, giveWorkedExample, offerQuiz } from './cardAnswers'
import { subjectOf } from './findPassages'
import { teachLesson, walkThrough } from './lessonAnswers'
import type { TutorAnswer } from './tutorAnswer'

// There is no language model here. Plain requests bring the cards, and anything else is looked up in the sample books.

/** Each kind of card with the words that ask for it. Without a card, the request is answered from the book. */
const cardWishes: [kind: string, wish: RegExp, give: (request: CardRequest) => TutorAnswer | null][] = [
  ['walk', /خط به خط/, walkThrough],
  ['problem', /(مسئله|تمرین).*(بده|بساز)|خودم حل کنم/s, giveProblems],
  ['lesson', /یادم بده|درس بده|تدریس/, teachLesson],
  ['steps', /حل کن|راه‌حل|مثال حل/, giveWorkedExample],
]

const smallTalk: [words: RegExp, reply: string][] = [
  [/^(سلام|درود)\W*$/u, 'سلام! هر جای کتابت گیر کردی، همون رو بپرس.'],
  [/^(ممنون|مرسی|دمت گرم)\W*$/u, 'خواهش می‌کنم! سؤال بعدی رو هم بپرس.'],
]

export function writeAnswer(server: ApiServer, student: Account, request: ChatRequest): TutorAnswer {
  const { action, mode, pick, requestId, speed, cards } = request
  const question = questionIn(request)
  learnFromChat(student, question)
  if (mode === 'counsel') {
    const earlier = questionsIn(request).slice(0, -1)
    return answerAsCounsellor(server, student, { question, earlier, hasPhoto: hasPhoto(request), cards })
  }
  if (hasPhoto(request)) {
    const unread = answerPhoto(question, cards.includes('pick'), request.context.page !== undefined)
    if (unread) return unread
  }
  const book = findSampleBook(student.zerivu.book_id ?? '')
  if (!book) return { text: 'اول کتابت رو انتخاب کن تا از روی همون جواب بدم.', free: true }

  const hasChosenPlace = Object.values(request.context).some(Boolean)
  const hasChosenTopic = request.context.goftarId || request.context.chapterId
  // A question from an open book always has a page, but may name another chapter.
  const context = hasChosenTopic
    ? request.context
    : { ...request.context, chapterId: namedChapter(book.slug, question)?.id }
  const others = student.library.shelf.flatMap(slug => (slug !== book.slug && findSampleBook(slug)) || [])
  const asked = { server, book, context, speed, tone: student.zerivu.tone, others }
  if (pick) return answerPicked(pick, questionsIn(request), one => answerFromBook({ ...asked, question: one }))

  const wanted: CardRequest = { book, question, context, requestId }
  if (action === 'quiz') return giveQuiz(server, student, wanted)
  if (/آزمونک|کوییز/.test(question) && !question.startsWith('این سؤال آزمونک')) return offerQuiz(wanted)
  if (/پادکست/.test(question)) return offerPodcast(wanted)
  if (cards.includes('plan') && /برنامه.*(بچین|بریز|بده)/.test(question)) return offerCounsel(question)
  const wish = cardWishes.find(([kind, words]) => cards.includes(kind) && words.test(question))
  const card = wish?.[2](wanted) ?? (/سؤال تستی/.test(question) ? giveTestQuestion(wanted) : null)
  if (card) return card

  const reply = smallTalk.find(([words]) => words.test(question))?.[1]
  if (reply) return { text: reply, free: true }
  const hasPlace = hasChosenPlace || context.chapterId
  if (!hasPlace && !subjectOf(question) && cards.includes('clarify')) return askForChapter(book.slug, question)
  const answer = answerFromBook({ ...asked, question })
  if (!hasPhoto(request)) return answer
  const source = question ? 'متن سؤالت' : 'متن همون صفحه'
  return { ...answer, text: `عکست رو اینجا نمی‌تونم بخونم، پس از روی ${source} جواب می‌دم.\n\n${answer.text}` }
}

const offerCounsel = (question: string): TutorAnswer => ({
  text: 'اینجا از روی کتابت جواب می‌دم؛ برنامه رو مشاور بهتر می‌چینه.',
  after: [{ kind: 'counselOffer', data: { reason: /کنکور/.test(question) ? 'konkur' : 'plan', draft: question } }],
  free: true,
})

const numbered = /^\s*([۰-۹\d]+)\s*[).\-–]\s*(.+)$/gm

/**
 * The photo itself can't be read here. Returns null if the question can be answered without it, from what the student
 * typed or from the page that the photo shows.
 */
function answerPhoto(question: string, canPick: boolean, hasPage: boolean): TutorAnswer | null {
  const items = [...question.matchAll(numbered)].map(([, id = '', text = '']) => ({ id: toPersianDigits(id), text }))
  if (canPick && items.length > 1) {
    const data = { question: 'کدوم سؤال‌ها رو جواب بدم؟', items, base: costs.image_chat, per: furtherQuestionPrice }
    return { text: '', after: [{ kind: 'pick', data }], free: true }
  }
  if (subjectOf(question) || hasPage) return null
  return {
    text: 'عکست رسید، ولی اینجا نمی‌تونم عکس رو بخونم. متن سؤال رو برام بنویس تا از روی کتاب جوابش رو پیدا کنم.',
    free: true,
  }
}

function answerPicked(pick: string[], questions: string[], answer: (question: string) => TutorAnswer): TutorAnswer {
  const typed = questions.flatMap(text => [...text.matchAll(numbered)])
  const answers = pick.map(id => {
    const [, , question = ''] = typed.findLast(([, number = '']) => toPersianDigits(number) === id) ?? []
    return { question, ...answer(question) }
  })
  const text = answers.map(one => `### ${one.question}\n\n${one.text}`).join('\n\n')
  const free = answers.every(answer => answer.free) || undefined
  return { text, before: answers.flatMap(({ before = [] }) => before).slice(0, 1), free }
}

const chaptersOf = (slug: string) => (findBook(slug)?.topics ?? []).filter(({ parent_id }) => !parent_id)

/** The chapter that the question names by its number, as in «فصل ۱ رو خلاصه کن». */
function namedChapter(slug: string, question: string) {
  const [, number] = /فصل (\d+)/.exec(foldPersianDigits(question)) ?? []
  return chaptersOf(slug)[Number(number) - 1]
}

/** A request such as "summarise this part" says nothing if no part was chosen. */
function askForChapter(slug: string, question: string): TutorAnswer {
  const options = chaptersOf(slug)
    .slice(0, 5)
    .map(({ id, label, number }) => ({ label, scope: { chapter: { id, label, number } } }))
  const data = { question: question ? 'منظورت کدوم فصله؟' : 'از کدوم فصل شروع کنیم؟', options }
  return { text: '', after: [{ kind: 'clarify', data }], free: true }
}
