import type { FreeFocusQuiz } from '@/study/data/afterRound/freeFocusQuiz'
import { tehranDay } from '../core/clock'
import { Refusal } from '../core/refusal'
import type { ApiServer } from '../core/server'
import type { Account } from '../core/state'
import { economySettings, rewardRules } from '../economy/rules'
import { findBook } from '../library/catalog'
import { drawQuestions } from '../questions/questionBank'
import { streakOf } from '../study/days'
import { findQuiz } from './answerQuestion'
import { createQuiz, quizOf } from './quizzes'
import type { KeptQuiz, RoundQuiz } from './state'

interface RoundTarget {
  sessionId: string
  bookId: number
  topicId: string | null
}

const questionCount = 3
const preparingMs = 4000
const choices = ['mcq', 'true_false'] as const

function roundQuiz({ clock }: ApiServer, { quiz }: Account, kind: RoundQuiz['kind'], sessionId: string) {
  const known = quiz.rounds.find(round => round.kind === kind && round.sessionId === sessionId)
  if (known) return known
  const asked: RoundQuiz = { kind, sessionId, askedAt: clock.now() }
  quiz.rounds.push(asked)
  return asked
}

function freeLeft({ clock }: ApiServer, student: Account) {
  const today = tehranDay(clock.now())
  const started = student.quiz.rounds.filter(
    ({ kind, quizId }) => kind === 'free' && quizId && tehranDay(findQuiz(student, quizId).startedAt) === today,
  )
  return Math.max(0, economySettings['focus_quiz.free_daily'] - started.length)
}

/** The chapter that the questions come from: the round's own, or that of its lesson. */
function chapterOf({ bookId, topicId }: RoundTarget) {
  const topics = findBook(String(bookId))?.topics ?? []
  const topic = topics.find(({ id }) => id === topicId)
  return topics.find(({ id }) => id === topic?.parent_id) ?? topic
}

/** A chapter with few questions gets a short quiz, because the app says that all of them are about this chapter. */
function countFor({ bookId }: RoundTarget, chapter: ReturnType<typeof chapterOf>) {
  const from = { book: bookId, topicId: chapter?.id }
  const questions = drawQuestions({ from, count: questionCount, types: choices, seed: '' })
  return questions.filter(({ place }) => !chapter || place.chapterId === chapter.id).length
}

export function doneOf(server: ApiServer, student: Account, quiz: KeptQuiz): FreeFocusQuiz['done'] {
  const { analysis } = quizOf(quiz)
  if (!analysis) return null
  const { correct, total, afarin } = analysis
  return { correct, total, afarin, streakDays: streakOf(student, server.clock.now()) }
}

/** Tells whether a round gets a free quiz. Its questions take some seconds to write; once started, it stays as it is. */
export function offerFreeQuiz(server: ApiServer, student: Account, target: RoundTarget): FreeFocusQuiz {
  const left = freeLeft(server, student)
  const round = roundQuiz(server, student, 'free', target.sessionId)
  const chapter = chapterOf(target)
  const count = countFor(target, chapter)
  const about = {
    count,
    reward: rewardRules.quiz_correct.amount,
    chapterLabel: chapter?.label ?? null,
    freeLeft: left,
    done: null,
  }
  if (round.quizId) {
    const quiz = findQuiz(student, round.quizId)
    return { ...about, status: 'started', quiz: quizOf(quiz), done: doneOf(server, student, quiz) }
  }
  if (!left || !count) return { ...about, status: 'none', quiz: null }
  const isReady = server.clock.now() >= round.askedAt + preparingMs
  return { ...about, status: isReady ? 'ready' : 'preparing', quiz: null }
}

/** Starting the quiz of a round again changes nothing and costs no second free quiz. */
export function startFreeQuiz(server: ApiServer, student: Account, target: RoundTarget): FreeFocusQuiz {
  const offer = offerFreeQuiz(server, student, target)
  if (offer.status !== 'ready') return offer
  const { bookId: book, topicId } = target
  const count = countFor(target, chapterOf(target))
  const quiz = createQuiz(server, student, { book, topicId, count, types: choices })
  if (!quiz) return { ...offer, status: 'none' }
  roundQuiz(server, student, 'free', target.sessionId).quizId = quiz.id
  return offerFreeQuiz(server, student, target)
}

/** One question for the break after a round, the same however often it is asked for. */
export function breakQuestion(server: ApiServer, student: Account, target: RoundTarget) {
  const round = roundQuiz(server, student, 'break', target.sessionId)
  if (round.quizId) return quizOf(findQuiz(student, round.quizId))
  const { bookId: book, topicId } = target
  const quiz = createQuiz(server, student, { book, topicId, count: 1, types: choices, rule: 'break_question' })
  if (!quiz) throw new Refusal(404, 'NO_QUESTION')
  round.quizId = quiz.id
  return quiz
}
