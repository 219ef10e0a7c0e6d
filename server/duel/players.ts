import { defaultAvatar } from '@/avatar/data/avatar'
import type { ApiServer } from '../core/server'
import type { Account } from '../core/state'
import { crowdPersonOf, hasHidden, isShownTo, personOf } from '../room/people'
import type { Duel, DuelSide } from './state'

export const accountOfSide = ({ accounts }: ApiServer, { account }: DuelSide) =>
  account === null ? undefined : accounts.byId(account)

/** Whether the student wants no duels with somebody. Nobody wants them with those whom they have hidden or reported. */
export const avoids = (student: Account, presenceId: string) =>
  hasHidden(student, presenceId) || student.duel.blocks.some(({ presence_id }) => presence_id === presenceId)

/** Whoever once played by a code has told the other who they are. All others can leave a student's sight. */
export function isKnownTo(server: ApiServer, viewer: Account, account: Account) {
  const isBetween = ({ sides }: Duel) => [viewer, account].every(({ id }) => sides.some(side => side.account === id))
  return (
    isShownTo(server, viewer, account) ||
    Object.values(server.state.duel.duels).some(duel => duel.origin === 'code' && isBetween(duel))
  )
}

/** The name and look of a player, real or simulated, as the player on the viewer's side may know them. */
export function playerOf(server: ApiServer, side: DuelSide, viewerSide: DuelSide) {
  const [account, viewer] = [accountOfSide(server, side), accountOfSide(server, viewerSide)]
  const isKnown = !viewer || (account ? isKnownTo(server, viewer, account) : !hasHidden(viewer, side.presence_id))
  const person = isKnown ? (account ? personOf(server, account) : crowdPersonOf(side.presence_id)) : null
  return { firstName: person?.first_name ?? 'یک دوست', avatar: person?.avatar ?? defaultAvatar }
}

export const otherSide = ({ sides }: Duel, { place }: DuelSide) => sides[place === 0 ? 1 : 0]

/** Returns null for a duel that isn't the student's, or to which nobody has invited the student yet. */
export function sideOf(duel: Duel, { id }: Account): DuelSide | null {
  const side = duel.sides.find(({ account }) => account === id)
  // The invitation goes out when the challenger has played the first round.
  return side && (side.place === 0 || duel.turn > 0) ? side : null
}
