import { randomUUID } from 'node:crypto'
import { sum } from '@/core/sum'
import type { Quiz, QuizAnalysis, QuizQuestion } from '@/quiz/quizRecords'
import type { ApiServer } from '../core/server'
import type { Account } from '../core/state'
import type { Rule } from '../economy/rules'
import { findBook } from '../library/catalog'
import type { QuestionType } from '../questions/question'
import { type BankQuestion, drawnTopic, drawQuestions } from '../questions/questionBank'
import type { KeptQuiz } from './state'

const typeLabels: Record<QuestionType, string> = {
  mcq: 'چهارگزینه‌ای',
  true_false: 'درست یا غلط',
  fill_blank: 'جای خالی',
  matching: 'وصل‌کردنی',
  ordering: 'مرتب‌کردنی',
  essay: 'تشریحی',
  problem: 'مسئله',
}

interface NewQuiz {
  /** The book's slug or id. */
  book: string | number
  /** A chapter or lesson, if the quiz isn't about the whole book. */
  topicId?: string | null
  count: number
  /** Without it, every kind may come. */
  types?: readonly QuestionType[]
  /** Rewards a right answer. */
  rule?: Rule
}

/** Makes a quiz and keeps it for the student. Returns null when the book has no questions. */
export function createQuiz(server: ApiServer, account: Account, wanted: NewQuiz): Quiz | null {
  const { book, topicId, count, types, rule } = wanted
  const draw = { from: { book, topicId }, count, types }
  const known = account.quiz.quizzes.slice(-10).flatMap(({ questions }) => questions.map(({ id }) => id))
  const questions = drawQuestions({ ...draw, known, seed: randomUUID() })
  const scopeLabel = drawnTopic(draw)?.label ?? findBook(String(book))?.label ?? ''
  return questions.length ? quizOf(keepQuiz(server, account, questions, { scopeLabel, rule })) : null
}

export function keepQuiz(
  { clock }: ApiServer,
  account: Account,
  questions: readonly BankQuestion[],
  more: Pick<KeptQuiz, 'scopeLabel'> & Partial<Pick<KeptQuiz, 'rule' | 'retryOf'>>,
): KeptQuiz {
  const quiz: KeptQuiz = {
    id: randomUUID(),
    questions: questions.map(question => ({ ...question, graded: null })),
    scopeLabel: more.scopeLabel,
    rule: more.rule ?? 'quiz_correct',
    retryOf: more.retryOf ?? null,
    startedAt: clock.now(),
    finishedAt: null,
    bonus: 0,
  }
  account.quiz.quizzes.push(quiz)
  return quiz
}

/** The quiz as the student may see it: the key of a question only once it is graded. */
export const quizOf = (quiz: KeptQuiz): Quiz => ({
  id: quiz.id,
  status: quiz.finishedAt ? 'finished' : 'open',
  questions: quiz.questions.map(questionOf),
  analysis: quiz.finishedAt ? analyse(quiz) : null,
  retryOf: quiz.retryOf,
  scopeLabel: quiz.scopeLabel,
})

export const questionOf = ({
  id,
  type,
  prompt,
  payload,
  place,
  graded,
}: KeptQuiz['questions'][number]): QuizQuestion => ({
  id,
  type,
  typeLabel: typeLabels[type],
  prompt,
  payload,
  citation: { resourceId: place.resourceId, title: place.title, page: place.page, filePage: place.filePage },
  answer: graded,
})

function analyse({ questions, startedAt, finishedAt, bonus }: KeptQuiz): QuizAnalysis {
  const scoreOf = ({ graded }: KeptQuiz['questions'][number]) => graded?.score ?? 0
  const missed = questions.filter(({ graded }) => !graded?.correct)
  const places = new Map(
    missed.map(question => {
      const { topic, page, filePage, resourceId } = question.place
      const status = scoreOf(question) > 0 ? 'part' : 'wrong'
      return [`${resourceId}:${page}`, { topic, page, filePage, resourceId, status }]
    }),
  )
  const scoreSum = sum(questions.map(scoreOf))
  return {
    percent: Math.round((100 * scoreSum) / questions.length),
    total: questions.length,
    correct: questions.length - missed.length,
    wrong: missed.filter(question => scoreOf(question) === 0).length,
    scoreSum: Math.round(100 * scoreSum) / 100,
    durationSeconds: ((finishedAt ?? startedAt) - startedAt) / 1000,
    afarin: bonus + sum(questions.map(({ graded }) => graded?.afarin ?? 0)),
    byType: [...new Set(questions.map(({ type }) => type))].map(type => {
      const ofType = questions.filter(question => question.type === type)
      return { type, label: typeLabels[type], score: sum(ofType.map(scoreOf)), total: ofType.length }
    }),
    review: [...places.values()],
  }
}
