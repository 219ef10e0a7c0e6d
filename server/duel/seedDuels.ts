import { hourMs } from '@/core/time/durations'
import { startOfTehranDay } from '@/core/time/tehranDays'
import { triedMobile } from '../auth/students'
import type { ApiServer } from '../core/server'
import { findBook } from '../library/catalog'
import { crowdStudents } from '../room/crowdStudents'
import { presenceIdOf } from '../room/people'
import { beginDuel } from './createDuel'
import { playTurn } from './simulatedPlayer'
import { endTurnWhenPlayed } from './turns'

/** The id decides how a duel went. `turns` is how many of its four turns are over. */
const duels = [
  { id: 'duel-1', book: 'bio-11', hoursAgo: 98, turns: 4 },
  { id: 'duel-2', book: 'phys-11', hoursAgo: 74, turns: 4, invited: true },
  { id: 'duel-3', book: 'bio-11', hoursAgo: 51, turns: 4 },
  { id: 'duel-4', book: 'phys-11', hoursAgo: 8, turns: 3, invited: true },
  { id: 'duel-5', book: 'bio-11', hoursAgo: 3, turns: 1, invited: true },
  // She has made this one today, so the next is no longer free.
  { id: 'duel-6', book: 'phys-11', hoursAgo: 1, turns: 1 },
]

/** The tried student has finished a few duels against simulated ones, and in two of the others it is her turn. */
export function seedDuels(server: ApiServer) {
  const { clock, accounts, state } = server
  const student = accounts.byMobile(triedMobile)
  if (!student) return
  const self = { presence_id: presenceIdOf(server, student), account: student.id }
  const now = clock.now()
  for (const [index, { id, book: slug, hoursAgo, turns, invited }] of duels.entries()) {
    const book = findBook(slug)
    const other = { presence_id: crowdStudents[3 * index + 1]!.presence_id, account: null }
    const at = now - hoursAgo * hourMs
    clock.set(hoursAgo < 2 ? Math.max(at, startOfTehranDay(now)) : at)
    const players: Parameters<typeof beginDuel>[1]['players'] = invited ? [other, self] : [self, other]
    const duel = book && beginDuel(server, { id, origin: 'room', book, topicId: null, players, price: 0 })
    for (let turn = 0; duel && turn < turns; turn++) {
      playTurn(duel)
      endTurnWhenPlayed(server, duel, clock.now())
    }
    // An opponent whose turn it is takes a while yet.
    if (duel?.plays_at) duel.plays_at = now + 3 * hourMs
  }
  state.clock_offset = 0
  // She has seen all that.
  student.notices.notices = []
}
