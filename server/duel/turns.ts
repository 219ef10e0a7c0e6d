import { hourMs } from '@/core/time/durations'
import { createRandom } from '../core/random'
import type { ApiServer } from '../core/server'
import { tellResult, tellTurn } from './duelNotices'
import { resultOf } from './duelViews'
import { accountOfSide, avoids, otherSide } from './players'
import { currentTurn, minCorrect, turnHours } from './rules'
import { playTurn } from './simulatedPlayer'
import type { Duel, DuelSide } from './state'

const turnMs = turnHours * hourMs

/** Shows the duel's new state in all windows of both students. */
export function raisePlay(server: ApiServer, duel: Duel) {
  for (const side of duel.sides) {
    const account = accountOfSide(server, side)
    if (account) server.pulse.raise(account, 'play')
  }
  server.changed()
}

/** Gives the next player the turn. `at` is when that one became free to play, which may be some time ago. */
export function startTurn(server: ApiServer, duel: Duel, at: number) {
  const { opponent } = server.state.duel.pace
  const mover = duel.sides[currentTurn(duel)!.place]
  duel.deadline = at + turnMs
  const waitMs = opponent && 1000 * createRandom(`${duel.id} ${duel.turn}`)(...opponent)
  duel.plays_at = mover.account === null && waitMs !== null ? at + waitMs : null
}

/** Whether the invited student, who hasn't begun to play, wants no duels with the challenger any more. */
function isUnwelcome(server: ApiServer, { accepted, sides: [challenger, invited] }: Duel) {
  const account = accountOfSide(server, invited)
  return !accepted && account !== undefined && avoids(account, challenger.presence_id)
}

/** Ends the turn if its player has answered all its questions. */
export function endTurnWhenPlayed(server: ApiServer, duel: Duel, at: number) {
  const turn = currentTurn(duel)
  if (!turn || duel.sides[turn.place].answers.length < turn.until) return
  // The invitation would go out now, to somebody who has never seen the duel.
  if (duel.turn === 0 && isUnwelcome(server, duel)) return close(server, duel, 'declined', at)
  duel.turn += 1
  const next = currentTurn(duel)
  if (next) {
    startTurn(server, duel, at)
    tellTurn(server, duel, duel.sides[next.place])
  } else {
    close(server, duel, 'finished', at)
    tellResult(server, duel, otherSide(duel, duel.sides[turn.place]))
  }
}

export function close(server: ApiServer, duel: Duel, status: Exclude<Duel['status'], 'active'>, at: number) {
  Object.assign(duel, { status, finished_at: at, plays_at: null })
  for (const side of duel.sides) reward(server, duel, side)
  // The challenger pays for a duel that takes place.
  const challenger = accountOfSide(server, duel.sides[0])
  if (challenger && duel.price && !duel.accepted) {
    const back = { source: 'duel_refund', label: 'ولمور برگشتی دوئل', amount: duel.price }
    server.ledger.add(challenger, back, duel.id)
  }
  raisePlay(server, duel)
}

function reward(server: ApiServer, duel: Duel, side: DuelSide) {
  const account = accountOfSide(server, side)
  const result = resultOf(duel, side)
  const isEarned = side.answers.filter(({ correct }) => correct).length >= minCorrect
  if (!account || !isEarned || result === null || result === 'lose') return
  side.afarin = server.ledger.grant(account, result === 'win' ? 'duel_win' : 'duel_draw', duel.id)?.amount ?? 0
}

/** The player to move has not come in time. */
function runOut(server: ApiServer, duel: Duel) {
  const { place } = currentTurn(duel)!
  const isUnplayed = duel.sides.every(({ answers }) => answers.length === 0)
  if (!isUnplayed) duel.forfeit = place
  close(server, duel, isUnplayed ? 'expired' : 'finished', duel.deadline)
  if (!isUnplayed) for (const side of duel.sides) tellResult(server, duel, side)
}

/** Lets happen what is due by now: simulated students play, and turns run out. The clock may have jumped over several. */
export function settleDuels(server: ApiServer) {
  const now = server.clock.now()
  for (const duel of Object.values(server.state.duel.duels)) {
    while (duel.status === 'active') {
      const { plays_at: playsAt, deadline } = duel
      if (duel.turn > 0 && isUnwelcome(server, duel)) close(server, duel, 'declined', now)
      else if (playsAt !== null && playsAt <= now && playsAt < deadline) {
        playTurn(duel)
        endTurnWhenPlayed(server, duel, playsAt)
        raisePlay(server, duel)
      } else if (deadline <= now) runOut(server, duel)
      else break
    }
  }
}
