import { dayMs } from '@/core/time/durations'
import { startOfTehranDay } from '@/core/time/tehranDays'
import type { ChallengeBoard } from '@/study/room/data/challenge'
import { tehranDay } from '../core/clock'
import type { ApiServer } from '../core/server'
import type { Account } from '../core/state'
import { questionOf } from '../quiz/quizzes'
import { accountOfPresence, crowdPersonOf, hasHidden, isShownTo, personOf } from '../room/people'
import { challengeOfToday, isWritten, minCorrect, prizes, questionCount } from './challengeDays'
import { findPlay, type Player, rankedPlayers, rankOf, scoreOf } from './players'
import type { ChallengeDay, Play } from './state'

const boardLength = 20

/** What the student may see of today's challenge: no question before the start, and no answer key before the answer. */
export function challengeState(server: ApiServer, student: Account) {
  const { clock } = server
  const day = challengeOfToday(server, student)
  const common = { day: tehranDay(clock.now()), server_time: clock.iso(), count: questionCount, prizes }
  if (!day) return { ...common, status: 'no_grade' }
  const { book_label, chapter_label } = day
  if (!isWritten(server, day)) return { ...common, status: 'preparing', book_label, chapter_label }
  const play = findPlay(student, day)
  return {
    ...common,
    status: 'ready',
    book_label,
    chapter_label,
    count: day.questions.length,
    started: play !== undefined,
    finished: Boolean(play?.finished_at),
    started_at: play ? clock.iso(play.started_at) : null,
    questions: play?.questions.map(questionOf) ?? [],
    result: play?.finished_at ? resultOf(server, day, play, student) : null,
  }
}

/** The place is that of now, so that it agrees with the table below it. */
function resultOf(server: ApiServer, day: ChallengeDay, play: Play, student: Account) {
  const others = rankedPlayers(server, day, server.clock.now()).filter(({ account }) => account !== student)
  const score = scoreOf(play)
  return { ...score, total: play.questions.length, rank: rankOf(others, score), players: others.length + 1 }
}

export function challengeBoard(server: ApiServer, viewer: Account, day: ChallengeDay): ChallengeBoard {
  const { clock } = server
  const others = rankedPlayers(server, day, clock.now()).filter(({ account }) => account !== viewer)
  const play = findPlay(viewer, day)
  const own = play?.finished_at ? { ...personOf(server, viewer), account: viewer, ...scoreOf(play) } : null
  const players = own ? others.toSpliced(rankOf(others, own) - 1, 0, own) : others
  const rows = players.map((player, index) => ({ ...rowOf(player), rank: index + 1, is_self: player === own }))
  return {
    day: tehranDay(day.midnight),
    items: rows.filter(
      ({ rank, is_self, presence_id }) => is_self || (rank <= boardLength && !hasHidden(viewer, presence_id)),
    ),
    total: players.length,
    self_rank: own && players.indexOf(own) + 1,
    prizes,
    min_correct: minCorrect,
    ends_at: clock.iso(day.midnight + dayMs),
    yesterday: yesterdayOf(server, viewer, day.grade_id),
  }
}

const rowOf = ({ presence_id, first_name, avatar, correct, seconds }: Player) => ({
  presence_id,
  first_name,
  avatar,
  correct,
  seconds,
})

function yesterdayOf(server: ApiServer, viewer: Account, grade_id: number): ChallengeBoard['yesterday'] {
  const midnight = startOfTehranDay(server.clock.now()) - dayMs
  const day = server.state.challenge.days.find(day => day.midnight === midnight && day.grade_id === grade_id)
  return (day?.winners ?? []).flatMap(({ presence_id, ...score }, place) => {
    const account = accountOfPresence(server, presence_id)
    const isShown = account ? isShownTo(server, viewer, account) : !hasHidden(viewer, presence_id)
    const person = account ? personOf(server, account) : crowdPersonOf(presence_id)
    if (!person || !isShown) return []
    const { first_name, avatar } = person
    return { first_name, avatar, ...score, rank: place + 1, is_self: account === viewer }
  })
}
