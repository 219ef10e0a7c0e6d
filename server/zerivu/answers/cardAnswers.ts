/*
 * Turns a wish for practice into a tutor answer: a quiz or its offer, problems to solve, a worked
 * example, a small sum or a test question. askedTopic decides which part of the book is meant, and
 * drawFrom picks from the items there. Cards travel beside the text, which refers to them by links
 * such as #card-1. A builder that finds nothing returns null or a free text, so callers must
 * handle both.
 */
import { foldPersianDigits } from '@/core/format/foldDigits'
import { toPersianDigits } from '@/core/format/persian'
import { createRandom, shuffled } from '../../core/random'
import type { ApiServer } from '../../core/server'
import type { Account } from '../../core/state'
import { quizByCount } from '../../economy/rules'
import { searchBook } from '../../library/bookSearch'
import { findBook } from '../../library/catalog'
import { type BookBlock, type BookPlace, blocksOf, explanationOf } from '../../library/pageTexts'
import type { SampleBook } from '../../library/sampleBooks'
import { withoutPlaces } from '../../library/subject'
import { drawnTopic, questionsOf } from '../../questions/questionBank'
import { createQuiz } from '../../quiz/quizzes'
import { type AskedContext, quizLength } from '../chatRequest'
import { findPassages } from './findPassages'
import { offerPassages } from './offers'
import { sourcesPart } from './quotes'
import type { TutorAnswer } from './tutorAnswer'

/** What is asked of a book: its request id makes that each request draws something else. */
export interface CardRequest {
  book: SampleBook
  question: string
  context: AskedContext
  requestId: string
  /** What the tutor has said already. */
  told: string
}

/** Where in the book the question is about. It may be the whole book. */
export function askedTopic({ book, question, context }: CardRequest): { id: string | null; label: string } {
  // The first of these that applies decides: a topic named in «», the book named in «», the chosen
  // lesson, the chosen chapter, and at last the lesson of the best passage found. A book without a
  // catalogue entry has no topics and always counts as a whole.
  const topics = findBook(book.slug)?.topics ?? []
  const isNamed = ({ label }: { label: string }) => question.includes(`«${label}»`)
  // An offer's request names its topic or its book, and a search for that name may find it in another chapter.
  const named = topics.find(isNamed)
  if (!named && isNamed(book)) return { id: null, label: book.label }
  const id =
    named?.id ?? context.goftarId ?? context.chapterId ?? findPassages(book, question, context)[0]?.place.lessonId
  // An id that is missing or isn't among the topics widens the question to the whole book.
  const topic = topics.find(topic => topic.id === id)
  return topic ? { id: topic.id, label: topic.label } : { id: null, label: book.label }
}

export function giveQuiz(server: ApiServer, student: Account, request: CardRequest): TutorAnswer {
  const { id, label } = askedTopic(request)
  const count = quizLength(request.question)
  // The quiz may come from a wider scope than was asked for. Its scopeLabel then differs from the
  // label, and the text says that the topic itself has too few questions.
  const quiz = createQuiz(server, student, { book: request.book.slug, topicId: id, count })
  if (!quiz) return { text: `برای «${request.book.label}» هنوز سؤالی ندارم که آزمونک بسازم.`, free: true }
  return {
    steps: ['سؤال‌ها رو از روی کتاب انتخاب می‌کنم'],
    text: [
      `این هم ${toPersianDigits(quiz.questions.length)} سؤال از «${quiz.scopeLabel}».`,
      quiz.scopeLabel !== label && `خود «${label}» این‌قدر سؤال نداره.`,
      'عجله نکن؛ بعد از هر جواب می‌گم چرا.',
    ]
      .filter(Boolean)
      .join(' '),
    after: [{ kind: 'quiz', data: quiz }],
  }
}

/** A quiz has its own price, so it is only offered when the student asks for it in words. */
export function offerQuiz(request: CardRequest): TutorAnswer {
  const { id, label } = askedTopic(request)
  const count = quizLength(request.question)
  const { slug, label: bookLabel } = request.book
  const scopeLabel = drawnTopic({ from: { book: slug, topicId: id }, count })?.label ?? bookLabel
  // The wish names the asked topic in «», not the wider scope, so askedTopic finds the same topic
  // again when the student sends it.
  const wish = `آزمونک ${toPersianDigits(count)} سؤالی از «${label}» بساز`
  return {
    text: 'آماده‌ای خودت رو بسنجی؟',
    after: [{ kind: 'quiz-offer', data: { count, cost: quizByCount[count], scopeLabel, request: wish } }],
    free: true,
  }
}

/**
 * The numbers start at 1 and must match the ids of the cards that are sent along.
 */
const cardLines = (count: number) => Array.from({ length: count }, (_, index) => `[](#card-${index + 1})`)

/** The items about the asked topic, or all of them if it has none, in another order for each request. */
function drawFrom<Item extends { place: BookPlace }>(items: readonly Item[], request: CardRequest) {
  // Tries the asked topic first and then the chosen chapter, and takes the first that has items.
  // An id may be that of a lesson or of a chapter, and a missing id matches nothing.
  const near = [askedTopic(request).id, request.context.chapterId].map(id =>
    items.filter(({ place }) => id && (place.lessonId === id || place.chapterId === id)),
  )
  return shuffled(near.find(({ length }) => length) ?? items, createRandom(request.requestId))
}

/**
 * The number of problems is that of the lines beginning like «1) », kept between 1 and 4: three
 * such lines give 3, six give 4, and a question without any gives 1.
 */
export function giveProblems(request: CardRequest): TutorAnswer {
  // A review lists the earlier mistakes, and wants one problem for each.
  const count = Math.min(4, Math.max(1, request.question.match(/^\d\) /gm)?.length ?? 1))
  const problems = questionsOf(request.book).flatMap(question => (question.type === 'problem' ? [question] : []))
  // May hold fewer than count if the drawn part of the book has fewer problems.
  const drawn = drawFrom(problems, request).slice(0, count)
  if (!drawn.length)
    return { text: `«${request.book.label}» مسئلهٔ محاسبه‌ای نداره. می‌خوای به‌جاش آزمونک بگیرم؟`, free: true }
  // The second hint gives away the first step of the solution. A problem without steps has the
  // general hint only.
  const items = drawn.map(({ prompt, correctAnswer }, index) => ({
    id: `card-${index + 1}`,
    kind: 'problem',
    question: prompt,
    answer: correctAnswer.answer,
    steps: correctAnswer.solution,
    hints: ['اول ببین چی رو داده و چی رو می‌خواد؛ یکاها رو هم نگاه کن.', ...correctAnswer.solution.slice(0, 1)],
    traps: [],
  }))
  return {
    text: ['این یکی با تو؛ اول خودت حلش کن:', ...cardLines(items.length)].join('\n\n'),
    before: [sourcesPart(drawn.map(({ place }) => ({ place }))), { kind: 'cards', data: { items } }],
  }
}

export function giveWorkedExample(request: CardRequest): TutorAnswer | null {
  const blocks = blocksOf(request.book)
  const examples = blocks.flatMap(block => (block.kind === 'example' ? [block] : []))
  // Books of mathematics have only exercises, with their working.
  const drills = blocks.flatMap(block => (block.kind === 'drill' ? [{ ...block, steps: [block.working] }] : []))
  // The kind is chosen before the told ones are left out. A book with examples therefore doesn't
  // turn to its drills once all examples are told, and the result is null.
  const left = [examples, drills].find(({ length }) => length)?.filter(({ text }) => !request.told.includes(text))
  const [example] = drawFrom<{ place: BookPlace; text: string; steps: string[] }>(left ?? [], request)
  if (!example) return null
  const { place, text, steps } = example
  // Only what stands before the example counts, so that the card's idea is not a formula that
  // comes later in the book.
  const before = blocks.slice(
    0,
    blocks.findIndex(block => block.text === text),
  )
  // The nearest earlier formula of the same lesson. Without one, the card has no idea.
  const formula = before.findLast(block => block.kind === 'formula' && block.place.lessonId === place.lessonId)
  const card = { id: 'card-1', kind: 'steps', question: text, steps, idea: formula && explanationOf(formula) }
  return {
    text: `کتابت یه مثال حل‌شده ازش داره:\n\n**${text}**\n\nقبل از هر قدم، خودت حدس بزن.\n\n[](#card-1)`,
    before: [sourcesPart([{ place }]), { kind: 'cards', data: { items: [card] } }],
  }
}

/**
 * A hyphen or minus counts only after a digit, as it may also join words.
 */
const sumWords = /[+×*÷=]|\d\s*[-−]|ضرب ?در|ضربدر|به ?علاوه|منهای|تقسیم بر|چند|چقدر|چنده|حساب|حل/

/**
 * The g flag makes replace reach every fraction, but it would also make test remember its position
 * between calls. That is why offerExample uses search, which ignores it.
 */
const fraction = /(یک|دو|سه|چهار|پنج|شش|هفت) ?(دوم|سوم|چهارم|پنجم|ششم|هفتم|هشتم)/g

/** Numbers of the student's own can't be calculated here, but the book may show how it is done. */
export function offerExample({ book, question }: CardRequest, shelf: readonly SampleBook[]): TutorAnswer | null {
  // The digits are folded first because \d matches only 0 to 9.
  const rest = withoutPlaces(foldPersianDigits(question))
  const hasNumber = /\d/.test(rest) || rest.search(fraction) >= 0
  // Null leaves the question to other answers. Asking for an example is excluded too, so the
  // suggestion made at the end, which contains that word, isn't met with the same offer again.
  if (!hasNumber || !sumWords.test(rest) || /مثال/.test(question)) return null
  const result = calculate(rest)
  if (result) return { text: toPersianDigits(result), free: true }
  const reason = 'عددهای خودت رو اینجا نمی‌تونم حساب کنم.'
  // Puts general words for a fraction in place of the student's own, whose figures the book need
  // not contain.
  const found = searchBook(book, question.replace(fraction, 'کسر از یک عدد'))
  if (found.length) return offerPassages(book, found, { reason })
  // The asked book comes first, so its drill wins over a more similar one from the shelf. Books
  // without a similar drill drop out.
  const [drill] = [book, ...shelf].flatMap(other => likestDrill(other, rest) ?? [])
  if (!drill) return { text: `${reason} اسم درسش رو بگو تا راهش رو از روی کتاب نشونت بدم.`, free: true }
  return {
    text: `${reason} «${drill.place.title}» توی «${drill.place.topic}» راهش رو نشون می‌ده. می‌خوای یه مثال حل‌شده ببینی؟`,
    after: [
      {
        kind: 'suggestions',
        data: { items: [`یه مثال حل‌شده از «${drill.place.topic}» در «${drill.place.title}» ببینم`] },
      },
    ],
    free: true,
  }
}

/**
 * The sign is what the result shows, whatever words were used. In the last row, 20 and 50 give 10.
 */
const operations: [sign: string, words: RegExp, apply: (a: number, b: number) => number][] = [
  ['×', /ضرب ?در|ضربدر|[×*]/, (a, b) => a * b],
  ['÷', /تقسیم بر|[÷/]/, (a, b) => a / b],
  ['+', /به ?علاوه|بعلاوه|\+/, (a, b) => a + b],
  ['−', /منهای|[-−]/, (a, b) => a - b],
  ['٪ از', /درصد( از)?/, (a, b) => (a * b) / 100],
]

/** Only a sum of two numbers, such as «۷ ضربدر ۸ چند میشه», is simple enough. */
function calculate(sum: string): string | undefined {
  // Takes two whole numbers with something between them. After the second, no digit or sign may
  // follow, so 2 + 3 × 4 is refused instead of being worked out in part. Without a match, words is
  // empty and no operation fits.
  const [, a, words = '', b] = /^\D*?(\d+) ?([^\d]+?) ?(\d+)[^\d+×*÷/=^]*$/.exec(sum) ?? []
  // The pattern must cover all the words between the numbers, not just occur in them.
  const found = operations.find(([, known]) => known.exec(words)?.[0] === words)
  if (!found || /[a-z]/i.test(sum)) return undefined
  const [sign, , apply] = found
  // Rounds to two decimals, and Number drops the zeros at the end: 10 ÷ 4 gives 2.5 and 1 ÷ 3
  // gives 0.33.
  return `${a} ${sign} ${b} = ${Number(apply(Number(a), Number(b)).toFixed(2))}`
}

/** The exercise whose signs are most like those of a sum. */
function likestDrill(book: SampleBook, sum: string) {
  // Collects each small Latin letter and sign once. A text without any gives an empty list, since
  // a Set made from null is empty.
  const signsOf = (text: string) => [...new Set(text.match(/[a-z+×*÷=^]/g))]
  const signs = signsOf(sum)
  function likenessOf({ text }: BookBlock) {
    const others = signsOf(text)
    // Shared signs divided by all distinct signs of both. The sum 2x + 3 = 7 has x, + and =, and a
    // drill with only x and + scores 2/3. Two texts without signs would give NaN, which becomes 0.
    return signs.filter(sign => others.includes(sign)).length / new Set([...signs, ...others]).size || 0
  }
  // A likeness of 0 is left out, so the result is undefined if no drill shares a sign.
  const drills = blocksOf(book).filter(block => block.kind === 'drill' && likenessOf(block))
  return drills.toSorted((a, b) => likenessOf(b) - likenessOf(a))[0]
}

/** One question with four choices, with its answer written below. */
export function giveTestQuestion(request: CardRequest): TutorAnswer | null {
  const choices = questionsOf(request.book).flatMap(question => (question.type === 'mcq' ? [question] : []))
  const [test] = drawFrom(choices, request)
  if (!test) return null
  const options = test.payload.options.map((option, index) => `${index + 1}. ${option}`)
  // The stored index starts at 0, while the choices above are numbered from 1.
  const right = toPersianDigits(test.correctAnswer.index + 1)
  return {
    text: [`**${test.prompt}**`, options.join('\n'), `**پاسخ: گزینهٔ ${right}**`, test.explanation].join('\n\n'),
    before: [sourcesPart([{ place: test.place }])],
  }
}
