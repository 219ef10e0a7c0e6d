/*
 * The order of the checks matters: a duel that is no longer active shows its result even if
 * `myTurn` is still set, and `canDecline` counts only within the student's own turn.
 */
import { joinParts } from '@/core/format/lines'
import type { DuelSummary } from '../data/duelRecords'
import { duelResultLabel, duelTimeLeftText } from '../data/duelTexts'

/** Says how a duel stands, in a few words. */
export function duelRowStatus(duel: DuelSummary, now: number) {
  const { status, myTurn, canDecline, turnDeadline, challenger, opponent } = duel
  if (status !== 'active') return duelResultLabel(duel)
  if (myTurn) return joinParts([canDecline ? 'دعوتت کرده' : 'نوبت توئه', duelTimeLeftText(turnDeadline, now)])
  return challenger && opponent.played === 0 ? `منتظر جواب ${opponent.firstName}` : `نوبت ${opponent.firstName}`
}
