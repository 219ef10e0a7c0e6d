import { toPersianDigits } from '@/core/format/persian'
import type { DuelDetail, DuelQuestion, DuelSummary } from '../data/duelRecords'
import type { DuelSide } from '../shared/sides'

type Scores = Pick<DuelSummary, 'me' | 'opponent'>
/** Who let the time of a turn run out has lost, whatever the points say. */
type Forfeit = Partial<Pick<DuelSummary, 'forfeit'>>

/** The questions of the three rounds. A question of an unknown round goes to the nearest one. */
export const questionsByRound = (questions: readonly DuelQuestion[]) =>
  [1, 2, 3].map(round => questions.filter(question => Math.min(3, Math.max(1, question.round)) === round))

/** How much of the tug bar is the student's, from 0 to 1. */
export function shareOfScore({ me, opponent }: Scores) {
  const total = me.score + opponent.score
  return total === 0 ? 0.5 : me.score / total
}

export function leaderOf({ status, me, opponent, forfeit }: Scores & Partial<DuelSummary>): DuelSide | null {
  if (status === 'declined') return null
  if (forfeit) return forfeit === 'me' ? 'opponent' : 'me'
  if (me.score === opponent.score) return null
  return me.score > opponent.score ? 'me' : 'opponent'
}

export const scoreDigits = ({ me, opponent }: Scores) => `${me.score}${opponent.score}`.length

/** How many answers of the opponent the student will see after giving their own. */
export const countHiddenAnswers = ({ questions }: Pick<DuelDetail, 'questions'>) =>
  questions.filter(({ opponentPlayed, opponent }) => opponentPlayed && !opponent).length

/** Comments on the score. */
export function moodLine({ status, me, opponent, forfeit }: Scores & Forfeit & Pick<DuelSummary, 'status'>) {
  const lead = me.score - opponent.score
  if (status === 'active') return toPersianDigits(runningMood(lead, me.score))
  // Nobody has won by points if the duel wasn't played to its end.
  return toPersianDigits(status !== 'finished' || forfeit ? brokenOffMood(lead) : finalMood(lead))
}

function runningMood(lead: number, score: number) {
  if (lead > 0) return `${lead} امتیاز جلوتری 🔥`
  if (lead < 0) return `${-lead} امتیاز عقبی؛ هنوز وقت هست 💪`
  return score === 0 ? 'اولین امتیاز مال کیه؟ ⚡' : 'مساوی؛ دور بعد تعیین‌کننده‌ست'
}

function brokenOffMood(lead: number) {
  if (lead === 0) return 'تا اینجا مساوی بودید'
  return lead > 0 ? `تا اینجا ${lead} امتیاز جلو بودی` : `تا اینجا ${-lead} امتیاز عقب بودی`
}

function finalMood(lead: number) {
  if (lead === 0) return 'مساوی تموم شد 🤝'
  return lead > 0 ? `با ${lead} امتیاز بردی 🏆` : `${-lead} امتیاز کم آوردی`
}
