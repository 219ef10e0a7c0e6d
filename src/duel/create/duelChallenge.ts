import { create } from 'zustand'
import { useNavStack } from '@/core/nav/navStack'
import type { DuelCodeOwner } from '../data/duelRecords'
import type { DuelOpponent } from './duelOpponent'

/** A duel that the student is about to start. */
export interface DuelChallenge {
  /** Null for a classmate whom the server finds. */
  opponent: DuelOpponent | null
  /** Called once the duel was created, right before its page opens. */
  onStarted?: () => void
}

/**
 * The challenge whose sheet the root screen shows. It doesn't belong to the button that opened it, because that may
 * disappear: the other student leaves the study room, for example. The choices made so far would be lost.
 */
export const useDuelChallenge = create<DuelChallenge | null>(() => null)

export const challengeToDuel = (challenge: DuelChallenge) => useDuelChallenge.setState(challenge, true)

export const challengeCodeOwner = ({ code, firstName, avatar }: DuelCodeOwner) =>
  challengeToDuel({ opponent: { code, firstName, avatar } })

export const closeDuelChallenge = () => useDuelChallenge.setState(null, true)

// A notice can be tapped above the sheet. The page it opens must not stay hidden behind it.
useNavStack.subscribe(({ stack }, before) => {
  if (stack.at(-1) !== before.stack.at(-1)) closeDuelChallenge()
})
