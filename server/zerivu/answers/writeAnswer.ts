import { toPersianDigits } from '@/core/format/persian'
import type { ApiServer } from '../../core/server'
import type { Account } from '../../core/state'
import { answerAsCounsellor } from '../../counsel/answerAsCounsellor'
import { costs } from '../../economy/rules'
import { sure } from '../../library/bookSearch'
import { findBook } from '../../library/catalog'
import { findSampleBook } from '../../library/sampleBooks'
import { numberOf, subjectOf } from '../../library/subject'
import { learnFromChat } from '../../memory/learnFromChat'
import { offerPodcast } from '../../podcasts/offers'
import { type ChatRequest, furtherQuestionPrice, hasPhoto, questionIn, questionsIn, textOf } from '../chatRequest'
import { answerFromBook } from './bookAnswer'
import {
  type CardRequest,
  giveProblems,
  giveQuiz,
  giveTestQuestion,
  giveWorkedExample,
  offerExample,
  offerQuiz,
} from './cardAnswers'
import { isYes, meaningOf } from './conversation'
import { giveExercises, tellSolution } from './exerciseAnswers'
import { findPassages, isOffered } from './findPassages'
import { recall } from './generalAnswer'
import { listPoints, teachLesson, walkThrough } from './lessonAnswers'
import { replyToSmallTalk } from './smallTalk'
import type { TutorAnswer } from './tutorAnswer'

// There is no language model here. Plain requests bring the cards, and anything else is looked up in the sample books.

/** Each kind of card with the words that ask for it. Without a card, the request is answered from the book. */
const cardWishes: [kind: string, wish: RegExp, give: (request: CardRequest) => TutorAnswer | null][] = [
  ['walk', /خط به خط/, walkThrough],
  ['problem', /(مسئله|تمرین).*(بده|بساز)|خودم حل کنم/s, giveProblems],
  ['lesson', /یادم بده|درس بده|تدریس/, teachLesson],
  ['steps', /حل کن|راه‌حل|مثال حل/, giveWorkedExample],
]

const asksForQuiz = /[آا]زمونک|کوییز|امتحان بگیر|^(?!.*(جواب|تستی)).*(تست|سؤال|سوال)( \S+){0,5} (بده|بپرس|بگیر)/

/** How to study is no matter of a schoolbook. */
const asksForCounsel =
  /برنامه.*(بچین|بریز|بده)|(درس|زیست|فیزیک|شیمی|ریاضی|فارسی|علوم|کنکور).*(بخونم|سخته)|تمرکز کنم|زود\S* یاد بگیرم|حافظ\S*.* قوی|یادم (نمی|بمو)|حوصل|^(?!.*(چیه|چیست|یعنی)).*(استرس|اضطراب)/

export function writeAnswer(server: ApiServer, student: Account, request: ChatRequest): TutorAnswer {
  const { action, mode, pick, requestId, speed, cards } = request
  const typed = questionIn(request)
  learnFromChat(student, typed)
  if (mode === 'counsel') {
    const earlier = questionsIn(request).slice(0, -1)
    return answerAsCounsellor(server, student, { question: typed, earlier, hasPhoto: hasPhoto(request), cards })
  }
  if (hasPhoto(request)) {
    const unread = answerPhoto(typed, cards.includes('pick'), request.context.page !== undefined)
    if (unread) return unread
  }
  const chosen = findSampleBook(student.zerivu.book_id ?? '')
  if (!chosen) return { text: 'اول کتابت رو انتخاب کن تا از روی همون جواب بدم.', free: true }
  if (/عکس.*(بفرست|می.?فرست)/.test(typed)) return { text: unreadPhoto, free: true }
  const reply = action === 'quiz' ? undefined : replyToSmallTalk(typed)
  if (reply) return { text: reply, free: true }

  const meaning = meaningOf(request, chosen)
  const { question, book, context, goesOn } = meaning
  const shelf = student.library.shelf.flatMap(slug => (slug !== chosen.slug && findSampleBook(slug)) || [])
  const asked = { ...meaning, server, speed, tone: student.zerivu.tone, others: shelf }
  if (pick)
    return answerPicked(pick, questionsIn(request), one => answerFromBook({ ...asked, question: one, topic: one }))

  if (isOffered(question)) return answerFromBook(asked)

  const wanted: CardRequest = { book: meaning.named ?? book, question, context, requestId, told: meaning.told }
  if (action === 'quiz') return giveQuiz(server, student, wanted)
  if (asksForQuiz.test(question) && !question.startsWith('این سؤال آزمونک')) return offerQuiz(wanted)
  if (isYes(question)) return { text: 'چی رو بگم؟ سؤالت رو بنویس.', free: true }
  if (/پادکست/.test(question)) return offerPodcastOrSummary(wanted)
  const aboutVerse = answerVerse(request, wanted)
  if (aboutVerse) return aboutVerse
  if (cards.includes('plan') && asksForCounsel.test(question) && !isInBook(wanted)) return offerCounsel(question)
  const card =
    tellSolution(request, question) ??
    giveExercises(meaning) ??
    offerExample(wanted, shelf) ??
    giveCard(wanted, cards, goesOn)
  if (card) return card

  const isUnclear = !Object.values(context).some(Boolean) && !subjectOf(question).length && !goesOn
  if (isUnclear && cards.includes('clarify')) return askForChapter(book.slug, question)
  const answer = answerFromBook(asked)
  if (!hasPhoto(request)) return answer
  const source = question ? 'متن سؤالت' : 'متن همون صفحه'
  return { ...answer, text: `عکست رو اینجا نمی‌تونم بخونم، پس از روی ${source} جواب می‌دم.\n\n${answer.text}` }
}

const isInBook = ({ book, question, context }: CardRequest) =>
  findPassages(book, question, context).some(({ score }) => score >= sure)

/** The card that the question asks for, unless it wants to hear of something that the book doesn't have. */
function giveCard(wanted: CardRequest, cards: readonly string[], goesOn: boolean): TutorAnswer | null {
  const { question, context } = wanted
  const hasSubject = subjectOf(question).length > 0
  const wish = cardWishes.find(([kind, words]) => cards.includes(kind) && words.test(question))
  // A card's own requests name its next step in «».
  const isPlaced = context.goftarId || context.chapterId || /«.+»/.test(question)
  const isForeign = hasSubject && !isPlaced && !isInBook(wanted)
  const [, missing] = /این (مسئله|تمرین|سؤال|سوال|مفهوم)/.exec(question) ?? []
  if (missing && !hasSubject && !Object.values(context).some(Boolean)) {
    return { text: `کدوم ${missing}؟ همین‌جا بنویسش.`, free: true }
  }
  if (wish && (wish[0] === 'problem' || !isForeign)) return wish[2](wanted)
  if (/(سؤال|سوال|نمونه) ?تستی/.test(question)) return giveTestQuestion(wanted)
  return hasSubject || goesOn ? null : listPoints(wanted)
}

const whichVerse = 'کدوم بیت؟ همین‌جا بنویسش، یا توی کتابت انتخابش کن و بپرس.'

/** The figures of a verse can't be found here. What they are can be told, once there is a verse. */
function answerVerse({ messages }: ChatRequest, { question, context }: CardRequest): TutorAnswer | null {
  const answer = messages.findLast(({ role }) => role === 'assistant')
  const wasAsked = answer && textOf(answer) === whichVerse && !/؟|چی|چرا|چطور/.test(question)
  if (!wasAsked && !/آرایه.*این (بیت|شعر|جمله)/.test(question)) return null
  const hasVerse = wasAsked || context.quote || question.split(/\s+/).length > 10
  if (!hasVerse) return { text: whichVerse, free: true }
  const figures = recall('آرایه‌های بیت')
  return { text: `آرایه‌های یه بیت رو خودم نمی‌تونم پیدا کنم، ولی با این‌ها بگرد:\n\n${figures?.text}`, free: true }
}

/** A book without podcasts still has summaries. */
function offerPodcastOrSummary(wanted: CardRequest): TutorAnswer {
  const answer = offerPodcast(wanted)
  const chapter = numberOf('فصل', wanted.question) ?? 1
  const items = [`فصل ${toPersianDigits(chapter)} رو خلاصه کن`]
  return answer.after ? answer : { ...answer, after: [{ kind: 'suggestions', data: { items } }] }
}

const offerCounsel = (question: string): TutorAnswer => ({
  text: `اینجا از روی کتابت جواب می‌دم؛ ${/برنامه/.test(question) ? 'برنامه رو مشاور بهتر می‌چینه' : 'این رو مشاور بهتر بلده'}.`,
  after: [{ kind: 'counselOffer', data: { reason: /کنکور/.test(question) ? 'konkur' : 'plan', draft: question } }],
  free: true,
})

const unreadPhoto = 'اینجا نمی‌تونم عکس رو بخونم. متن سؤال رو برام بنویس تا از روی کتاب جوابش رو پیدا کنم.'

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
  if (subjectOf(question).length || hasPage) return null
  return { text: `عکست رسید، ولی ${unreadPhoto}`, free: true }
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

/** A request such as "summarise this part" says nothing if no part was chosen. */
function askForChapter(slug: string, question: string): TutorAnswer {
  const options = chaptersOf(slug).map(({ id, label, number }) => ({
    label,
    scope: { chapter: { id, label, number } },
  }))
  const data = { question: question ? 'منظورت کدوم فصله؟' : 'از کدوم فصل شروع کنیم؟', options }
  return { text: '', after: [{ kind: 'clarify', data }], free: true }
}
