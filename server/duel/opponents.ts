import { randomInt } from 'node:crypto'
import { minuteMs } from '@/core/time/durations'
import type { CreateDuelRequest, DuelFriend } from '@/duel/data/duelRecords'
import { refuse } from '../core/refusal'
import type { ApiServer } from '../core/server'
import type { Account } from '../core/state'
import { crowdOf } from '../room/crowdStudents'
import { accountOfPresence, crowdPersonOf, hasHidden, isPublic, presenceIdOf } from '../room/people'
import { accountOfSide, avoids, isKnownTo, otherSide, playerOf, sideOf } from './players'
import type { Duel, DuelSide } from './state'

/** No letters and digits that are easily taken for others. */
const codeLetters = 'ABCDEFGHJKMNPQRSTUVWXYZ23456789'
const codeLength = 6

export function newDuelCode(server: ApiServer): string {
  const code = Array.from({ length: codeLength }, () => codeLetters[randomInt(codeLetters.length)]).join('')
  return server.accounts.all().some(({ duel }) => duel?.code === code) ? newDuelCode(server) : code
}

/** Finds the owner of a code as students type it: in any case, with spaces or hyphens. */
export function findCodeOwner(server: ApiServer, student: Account, typed: string) {
  const code = typed.toUpperCase().replace(/[\s-]/g, '')
  const owner = server.accounts.all().find(({ duel }) => duel.code === code)
  if (!owner) throw refuse(404, 'NO_SUCH_CODE', 'این کد رو پیدا نکردیم؛ یه بار دیگه نگاهش کن.')
  if (owner === student) throw refuse(409, 'OWN_CODE', 'این کد خودته! بفرستش برای دوستت.')
  return owner
}

/** The student's duels, the newest first. */
export const duelsOf = ({ state }: ApiServer, student: Account) =>
  Object.values(state.duel.duels)
    .flatMap(duel => {
      const side = sideOf(duel, student)
      return side ? [{ duel, side, opponent: otherSide(duel, side) }] : []
    })
    .sort((a, b) => b.duel.created_at - a.duel.created_at)

type Opponent = Pick<DuelSide, 'presence_id' | 'account'>

const recentlyMs = 15 * minuteMs

/** Whoever has the app open, or had it a moment ago, will answer soon. */
const isAround = ({ clock }: ApiServer, { session }: Account) =>
  session.open.some(({ access }) => access.some(({ at }) => at > clock.now() - recentlyMs))

/** Somebody of the same grade: a real student who is around, or else a simulated one. */
function randomOpponent(server: ApiServer, student: Account): Opponent {
  const busy = duelsOf(server, student).flatMap(({ duel, opponent }) =>
    duel.status === 'active' ? opponent.presence_id : [],
  )
  const own = presenceIdOf(server, student)
  const classmates = server.accounts
    .all()
    .filter(account => account !== student && account.profile.grade_id === student.profile.grade_id)
    .filter(account => isAround(server, account) && isPublic(account) && !avoids(account, own))
    .map(account => ({ presence_id: presenceIdOf(server, account), account: account.id }))
  const crowd = crowdOf(server.state.room.crowd_size).map(({ presence_id }) => ({ presence_id, account: null }))
  const isFree = ({ presence_id }: Opponent) => !busy.includes(presence_id) && !avoids(student, presence_id)
  const free = classmates.some(isFree) ? classmates.filter(isFree) : crowd.filter(isFree)
  const found = free[randomInt(free.length || 1)]
  if (!found) throw refuse(409, 'NO_OPPONENT', 'الان حریفی پیدا نشد؛ چند دقیقهٔ دیگه دوباره امتحان کن.')
  return found
}

function presentOpponent(server: ApiServer, student: Account, presenceId: string): Opponent {
  const account = accountOfPresence(server, presenceId)
  // Whoever has left the student's sight can't be found by an id that was seen before.
  const isKnown = account ? account !== student && isKnownTo(server, student, account) : crowdPersonOf(presenceId)
  if (!isKnown || hasHidden(student, presenceId)) {
    throw refuse(404, 'NO_SUCH_STUDENT', 'این دوستت دیگه اینجا نیست؛ یکی دیگه رو دعوت کن.')
  }
  return { presence_id: presenceId, account: account?.id ?? null }
}

export function chooseOpponent(
  server: ApiServer,
  student: Account,
  { presenceId, code, friend }: CreateDuelRequest,
): Opponent & Pick<Duel, 'origin'> {
  if (!code && !friend && !presenceId) return { ...randomOpponent(server, student), origin: 'random' }
  const owner = code ? findCodeOwner(server, student, code) : null
  const found = owner
    ? { presence_id: presenceIdOf(server, owner), account: owner.id }
    : presentOpponent(server, student, (friend ?? presenceId)!)
  const invited = found.account === null ? undefined : server.accounts.byId(found.account)
  if (invited && avoids(invited, presenceIdOf(server, student))) {
    throw refuse(409, 'NOT_INVITED', 'الان نمی‌شه این دوستت رو به دوئل دعوت کرد.')
  }
  return { ...found, origin: code ? 'code' : friend ? 'friend' : 'room' }
}

/** Friends are those with whom the student has had a duel that was not a random one. */
export function friendsOf(server: ApiServer, student: Account): DuelFriend[] {
  const duels = duelsOf(server, student)
  const friends = new Map<string, DuelFriend>()
  for (const { duel, side, opponent } of duels) {
    const { presence_id: ref } = opponent
    const account = accountOfSide(server, opponent)
    const isKnown = !account || isKnownTo(server, student, account)
    if (duel.origin === 'random' || !isKnown || avoids(student, ref)) continue
    const running = duels.find(other => other.opponent.presence_id === ref && other.duel.status === 'active')
    friends.set(ref, { ref, ...playerOf(server, opponent, side), activeDuelId: running?.duel.id ?? null })
  }
  return [...friends.values()]
}
