import { hourMs } from '@/core/time/durations'
import { createRandom } from '../core/random'
import type { ApiServer } from '../core/server'
import type { Account } from '../core/state'
import { crowdOf, type RoomPerson } from '../room/crowdStudents'
import { isPublic, personOf } from '../room/people'
import type { ChallengeDay, Play } from './state'

export interface Player extends RoomPerson {
  /** Missing for simulated students. */
  account?: Account
  correct: number
  seconds: number
}

export const findPlay = ({ challenge }: Account, { midnight }: Pick<ChallengeDay, 'midnight'>) =>
  challenge.plays.find(play => play.midnight === midnight)

export const scoreOf = ({ questions, started_at, finished_at }: Play) => ({
  correct: questions.filter(({ graded }) => graded?.correct).length,
  seconds: ((finished_at ?? started_at) - started_at) / 1000,
})

/** Those who had finished by then, in their order. Students who are hidden from the room take no place. */
export function rankedPlayers(server: ApiServer, day: ChallengeDay, until: number): Player[] {
  const real = server.accounts.all().flatMap(account => {
    const play = findPlay(account, day)
    const hasFinished = play?.grade_id === day.grade_id && play.finished_at !== null
    return play && hasFinished && isPublic(account) ? { ...personOf(server, account), account, ...scoreOf(play) } : []
  })
  return [...real, ...crowdPlayers(server, day, until)].sort(byScore)
}

type Score = Pick<Player, 'correct' | 'seconds'>

const byScore = (a: Score, b: Score) => b.correct - a.correct || a.seconds - b.seconds

export const rankOf = (players: readonly Player[], own: Score) =>
  1 + players.filter(player => byScore(player, own) < 0).length

/** Some of the simulated students play each day, at an hour and with a score that follow from the day alone. */
const crowdPlayers = ({ state }: ApiServer, { midnight, grade_id, questions }: ChallengeDay, until: number) =>
  crowdOf(state.room.crowd_size).flatMap(({ presence_id, first_name, avatar }): Player | [] => {
    const random = createRandom(`${presence_id} challenge ${midnight} ${grade_id}`)
    if (random(0, 3) > 0 || midnight + random(70, 235) * 0.1 * hourMs > until) return []
    const correct = Math.max(0, questions.length - Math.min(random(0, 4), random(0, 4)))
    return { presence_id, first_name, avatar, correct, seconds: random(350, 2100) / 10 }
  })
