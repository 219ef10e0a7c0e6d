/*
 * Turns a stored duel into what one side may read. duelSummary gives the state, scores and result
 * for lists, and duelDetail adds the questions, deciding for each place what is visible yet.
 * Nothing here changes the duel, so both sides can be shown the same one at any moment.
 */
import type { DuelAnswer, DuelDetail, DuelPlayer, DuelQuestion, DuelSummary } from '@/duel/data/duelRecords'
import type { QuizAnswer, QuizQuestion } from '@/quiz/quizRecords'
import type { ApiServer } from '../core/server'
import type { BankQuestion } from '../questions/questionBank'
import { questionOf } from '../quiz/quizzes'
import { otherSide, playerOf } from './players'
import { currentTurn, openRounds, roundOf, secondsFor } from './rules'
import type { Duel, DuelSide, KeptAnswer } from './state'

// What one of the two students may see of a duel. A question shows once it is dealt to the student, and its key and the
// opponent's answer once the student has answered it or the duel is over.

const scoreOf = ({ answers }: DuelSide) => answers.reduce((sum, { points }) => sum + points, 0)

export function resultOf(duel: Duel, side: DuelSide): DuelSummary['result'] {
  if (duel.status !== 'finished') return null
  // Forfeit holds the place of the side that lost by it. Place 0 is a valid value, hence the
  // comparison with null. It outweighs the points, so a side that leads can still lose.
  if (duel.forfeit !== null) return duel.forfeit === side.place ? 'lose' : 'win'
  const lead = scoreOf(side) - scoreOf(otherSide(duel, side))
  return lead === 0 ? 'draw' : lead > 0 ? 'win' : 'lose'
}

function playerView(server: ApiServer, side: DuelSide, viewerSide: DuelSide): DuelPlayer {
  return {
    score: scoreOf(side),
    correct: side.answers.filter(({ correct }) => correct).length,
    played: side.answers.length,
    reaction: side.reaction,
    avatar: playerOf(server, side, viewerSide).avatar,
  }
}

export function duelSummary(server: ApiServer, duel: Duel, side: DuelSide): DuelSummary {
  const { clock } = server
  const isActive = duel.status === 'active'
  const opponent = otherSide(duel, side)
  // Means something only when there is a forfeit; the field below is null otherwise.
  const forfeiter = duel.forfeit === side.place ? 'me' : 'opponent'
  return {
    id: duel.id,
    status: duel.status,
    origin: duel.origin,
    myTurn: isActive && currentTurn(duel)?.place === side.place,
    turnDeadline: isActive ? clock.iso(duel.deadline) : null,
    turnRounds: isActive ? openRounds(duel) : [],
    createdAt: clock.iso(duel.created_at),
    finishedAt: duel.finished_at === null ? null : clock.iso(duel.finished_at),
    bookId: duel.book.id,
    bookLabel: duel.book.label,
    scopeLabel: duel.book.scope,
    challenger: side.place === 0,
    me: playerView(server, side, side),
    opponent: { ...playerView(server, opponent, side), firstName: playerOf(server, opponent, side).firstName },
    result: resultOf(duel, side),
    forfeit: duel.forfeit === null ? null : forfeiter,
    afarin: side.afarin,
    canDecline: isActive && side.place === 1 && !duel.accepted,
    questionSeconds: secondsFor.mcq,
    trueFalseSeconds: secondsFor.true_false,
  }
}

/**
 * Turns a missing answer into null, because JSON would drop an undefined field.
 */
export const answerView = (answer: KeptAnswer | undefined): DuelAnswer | null => answer ?? null

/**
 * Also grades a question without an answer, once the duel is over: it counts as wrong with score
 * 0, and still shows the key. A type other than the two choice types gets null for the key.
 */
function gradedAnswer(question: BankQuestion, answer: KeptAnswer | undefined): QuizAnswer {
  const isChoice = question.type === 'mcq' || question.type === 'true_false'
  return {
    correct: answer?.correct ?? false,
    score: answer?.correct ? 1 : 0,
    afarin: 0,
    capped: false,
    response: answer?.response,
    correctAnswer: isChoice ? question.correctAnswer : null,
    explanation: question.explanation,
  }
}

/** The question as it is dealt, or graded once there is an answer. */
export function questionView(question: BankQuestion, answer?: KeptAnswer, isOver = false): QuizQuestion {
  // A timed-out answer is kept as an answer too, so it reveals the key just as a given one does.
  if (answer || isOver) return questionOf({ ...question, graded: gradedAnswer(question, answer) })
  // The page would tell where to look the answer up.
  return { ...questionOf({ ...question, graded: null }), citation: null }
}

export function duelDetail(server: ApiServer, duel: Duel, side: DuelSide): DuelDetail {
  const isOver = duel.status !== 'active'
  const opponent = otherSide(duel, side)
  // The dealt question counts before it is answered. With three answers and a fourth question
  // open, dealt is 4: places 1 to 4 show their question, and the rest are null.
  const dealt = side.answers.length + (side.dealt_at === null ? 0 : 1)
  const questions = duel.questions.map((question, index): DuelQuestion => {
    const own = side.answers[index]
    return {
      position: index + 1,
      round: roundOf(index),
      question: index < dealt ? questionView(question, own, isOver) : null,
      me: answerView(own),
      opponent: own || isOver ? answerView(opponent.answers[index]) : null,
      opponentPlayed: index < opponent.answers.length,
    }
  })
  return { ...duelSummary(server, duel, side), questions }
}
