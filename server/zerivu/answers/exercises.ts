import { toPersianDigits } from '@/core/format/persian'
import { findTeachingCard } from '@/zerivu/cards/teachingCards'
import { createRandom, shuffled } from '../../core/random'
import { quizByCount } from '../../economy/rules'
import { searchBook, simplyOf } from '../../library/bookSearch'
import { type BookBlock, type BookPlace, blocksOf } from '../../library/pageTexts'
import { plainWords } from '../../library/plainWords'
import { type SampleBook, sampleBooks } from '../../library/sampleBooks'
import { solutionOf } from '../../library/solutions'
import type { Question } from '../../questions/question'
import { drawnTopic, questionsOf } from '../../questions/questionBank'
import { createQuiz } from '../../quiz/quizzes'
import { questionIn, quizLength } from '../chatRequest'
import { exerciseNumber, exercisesOf } from '../exerciseMeant'
import { explainStep, ruleFor, simplyFor, solve } from '../workings'
import type { Asked } from './meaning'
import { facingPages, findPassages, isChosenPlace, topicsOf } from './places'
import { pageKey, sourcesPart } from './quotes'
import type { TutorAnswer } from './tutorAnswer'

/** Where in the book the question is about. It may be the whole book. */
export function askedTopic({ book, question, subject, context }: Asked): { id: string | null; label: string } {
  const whole = { id: null, label: book.label }
  const topics = [...topicsOf(book), whole]
  // An offer's request names its topic or its book, and a search for that name may find it in another chapter.
  const named = topics.find(({ label }) => question.includes(`«${label}»`))
  const [found] = findPassages(book, subject.length ? question : '', context)
  const id = context.goftarId ?? context.chapterId ?? found?.place.lessonId
  return named ?? topics.find(topic => topic.id === id) ?? whole
}

export function giveQuiz(asked: Asked): TutorAnswer {
  const { id, label } = askedTopic(asked)
  const count = quizLength(asked.question)
  const quiz = createQuiz(asked.server, asked.student, { book: asked.book.slug, topicId: id, count })
  if (!quiz) return { text: `برای «${asked.book.label}» هنوز سؤالی ندارم که آزمونک بسازم.`, free: true }
  const number = toPersianDigits(quiz.questions.length)
  const wider = quiz.scopeLabel === label ? '' : ` خود «${label}» این‌قدر سؤال نداره.`
  return {
    steps: ['سؤال‌ها رو از روی کتاب انتخاب می‌کنم'],
    text: `این هم ${number} سؤال از «${quiz.scopeLabel}».${wider} عجله نکن؛ بعد از هر جواب می‌گم چرا.`,
    after: [{ kind: 'quiz', data: quiz }],
  }
}

/** A quiz has its own price, so it is only offered when the student asks for it in words. */
export function offerQuiz(asked: Asked): TutorAnswer {
  const { id, label } = askedTopic(asked)
  const count = quizLength(asked.question)
  const { slug, label: bookLabel } = asked.book
  const scopeLabel = drawnTopic({ from: { book: slug, topicId: id }, count })?.label ?? bookLabel
  const request = `آزمونک ${toPersianDigits(count)} سؤالی از «${label}» بساز`
  return {
    text: 'آماده‌ای خودت رو بسنجی؟',
    after: [{ kind: 'quiz-offer', data: { count, cost: quizByCount[count], scopeLabel, request } }],
    free: true,
  }
}

/** The items of the asked lesson or else of its chapter, in another order for each request. Who names none may get any. */
function drawFrom<Item extends { place: BookPlace }>(items: readonly Item[], asked: Asked) {
  const { id } = askedTopic(asked)
  const chapterId = topicsOf(asked.book).find(topic => topic.id === id)?.parent_id
  const near = [id, chapterId].map(id =>
    items.filter(({ place }) => id && [place.lessonId, place.chapterId].includes(id)),
  )
  return shuffled(near.find(({ length }) => length) ?? (id ? [] : items), createRandom(asked.request.requestId))
}

export function giveProblems(asked: Asked): TutorAnswer {
  // A review lists the earlier mistakes, and wants one problem for each.
  const count = Math.min(4, Math.max(1, asked.question.match(/^\d\) /gm)?.length ?? 1))
  const problems = questionsOf(asked.book).flatMap(question => (question.type === 'problem' ? [question] : []))
  const earlier = JSON.stringify(asked.request.messages)
  const left = problems.filter(({ prompt }) => !earlier.includes(JSON.stringify(prompt)))
  const drawn = drawFrom(left.length ? left : problems, asked).slice(0, count)
  if (!drawn.length)
    return { text: `برای «${askedTopic(asked).label}» مسئلهٔ محاسبه‌ای ندارم. می‌خوای به‌جاش آزمونک بگیرم؟`, free: true }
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
    text: ['این یکی با تو؛ اول خودت حلش کن:', ...items.map(({ id }) => `[](#${id})`)].join('\n\n'),
    before: [sourcesPart(drawn.map(({ place }) => ({ place }))), { kind: 'cards', data: { items } }],
  }
}

export function giveWorkedExample(asked: Asked): TutorAnswer | null {
  const blocks = blocksOf(asked.book)
  const examples = blocks.flatMap(block => (block.kind === 'example' ? [block] : []))
  // Books of mathematics have only exercises, with their working.
  const drills = blocks.flatMap(block => (block.kind === 'drill' ? [{ ...block, steps: [block.working] }] : []))
  const [isHere] = facingPages(asked.request.context)
  const isLeft = ({ place, text }: BookBlock) =>
    !asked.told.includes(text) && (isHere!(place) || !/این مثال|مثالش/.test(asked.question))
  const left = [examples, drills].find(({ length }) => length)?.filter(isLeft)
  const [example] = drawFrom<BookBlock & { steps: string[] }>(left ?? [], asked)
  if (!example) return null
  const { place, text, steps } = example
  const card = { id: 'card-1', kind: 'steps', question: text, steps, idea: ruleFor(asked.book, example) }
  const simply = simplyFor(asked.book, example)
  return {
    text: `کتابت یه مثال حل‌شده ازش داره:\n\n**${text}**\n\n${simply}\n\nقبل از هر قدم، خودت حدس بزن.\n\n[](#card-1)`,
    before: [sourcesPart([{ place }]), { kind: 'cards', data: { items: [card] } }],
    free: isHere!(place) || undefined,
  }
}

/** An experiment that the student can make herself. Who types its title needs no other word for it. */
export function giveExperiment(asked: Asked): TutorAnswer | null {
  const question = plainWords(asked.question)
  const experiments = blocksOf(asked.book).flatMap(block => (block.kind === 'experiment' ? [block] : []))
  const named = experiments.filter(({ title }) => title.includes(' ') && question.includes(plainWords(title)))
  const [given] = asked.wish === 'experiment' ? drawFrom(experiments, asked) : named
  if (!given) return null
  const text = `**آزمایش «${given.title}»** (صفحهٔ ${toPersianDigits(given.place.page)})\n\n> ${given.text}`
  return { text, before: [sourcesPart([given])], free: true }
}

/** One question with four choices, with its answer written below. */
export function giveTestQuestion(asked: Asked): TutorAnswer | null {
  const tests = questionsOf(asked.book).flatMap(question => (question.type === 'mcq' ? [question] : []))
  const [test] = drawFrom(tests, asked)
  if (!test) return null
  const options = test.payload.options.map((option, index) => `${index + 1}. ${option}`).join('\n')
  const answer = `**پاسخ: گزینهٔ ${toPersianDigits(test.correctAnswer.index + 1)}**\n\n${test.explanation}`
  return { text: `**${test.prompt}**\n\n${options}\n\n${answer}`, before: [sourcesPart([test])] }
}

function solveAll(book: SampleBook, exercises: readonly BookBlock[], question = ''): TutorAnswer {
  const solved = exercises.slice(0, 3).map(block => solve(book, block, question))
  const rest = exercises.length > solved.length ? ['بقیه‌اش رو هم می‌خوای؟ متن هر کدوم رو بنویس.'] : []
  return { text: [...solved, ...rest].join('\n\n'), before: [sourcesPart(exercises.slice(0, 3))] }
}

/** Explains the exercise that a question repeats, such as that of a quiz. The day's challenge may be from any book. */
export function solveRepeated({ book, question, wish, request }: Asked): TutorAnswer | null {
  if (wish === 'problem') return null
  const repeated = blocksOf(book).find(block => solutionOf(block) && question.includes(block.text))
  if (repeated?.kind === 'example' && facingPages(request.context)[0]!(repeated.place))
    return { text: explainStep(book, repeated, questionIn(request)), before: [sourcesPart([repeated])], free: true }
  if (repeated) return solveAll(book, [repeated], questionIn(request))
  const all = [book, ...sampleBooks].flatMap(from => questionsOf(from).map(asked => ({ from, asked })))
  const found = all.find(({ asked }) => asked.type !== 'fill_blank' && question.includes(asked.prompt))
  return found ? explainMore(found.from, found.asked) : null
}

/**
 * Who asks on about a question of a quiz has read its explanation, and gets simple words for it and the whole passage. The
 * explanation stays where the passage says it in other words, because the question may also have been typed.
 */
function explainMore(book: SampleBook, { prompt, explanation, place }: Question): TutorAnswer {
  const passage = searchBook(book, explanation).find(found => pageKey(found.place) === pageKey(place))
  const text = passage?.text ?? ''
  const simply = passage ? simplyOf(passage) : ''
  const isExplained = text.includes(explanation)
  const saysMore = !explanation.includes(text)
  const quote = isExplained || saysMore ? `> ${text.replaceAll('\n', '\n>\n> ')}` : ''
  return {
    text: [`**${prompt}**`, isExplained ? '' : explanation, simply, quote].filter(Boolean).join('\n\n'),
    before: [sourcesPart([{ place }])],
    free: simply || saysMore ? undefined : true,
  }
}

/** Works the exercises of the open page or the chosen lesson. A page that has nothing else is explained by them. */
export function solveExercises({ wish, book, question, subject, context, goesOn }: Asked): TutorAnswer | null {
  const isWanted = wish === 'solution'
  if (!isWanted && findPassages(book, question, context).length) return null
  const number = exerciseNumber(question)
  if (goesOn || (subject.length && !number)) return null
  const here = exercisesOf(book).filter(({ place }) => isChosenPlace(context)(place))
  const solved = number || !here.length ? null : solveAll(book, here)
  if (solved || !isWanted || context.page === undefined) return solved
  return { text: 'جوابش رو توی کتاب پیدا نکردم. متن سؤال رو بنویس تا از روی درس دنبالش بگردم.', free: true }
}

/** Tells the solution of the problem that was set last, also after small talk such as «ولش کن», which has no sources. */
export function tellSolution({ request, subject }: Asked): TutorAnswer | null {
  const lesson = request.messages.findLast(({ parts }) => parts.some(({ type }) => type === 'data-sources'))
  const cards = lesson?.parts.find(({ type }) => type === 'data-cards')
  const card = findTeachingCard(cards?.data, 'card-1')
  return card?.kind === 'problem' && !subject.length ? { text: card.steps.join('\n\n'), free: true } : null
}
