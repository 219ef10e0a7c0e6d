import type { AvatarConfig } from '@/avatar/data/avatar'
import type { CreateDuelRequest } from '../data/duelRecords'

/** Somebody to challenge, found in the study room, by a duel code or among the friends. Only one of the three is set. */
export interface DuelOpponent {
  firstName: string
  avatar: AvatarConfig | null
  presenceId?: string
  code?: string
  /** The friend's `ref`. */
  friend?: string
}

export const opponentName = (opponent: DuelOpponent | null) => opponent?.firstName ?? 'یه هم‌پایهٔ تصادفی'

export const createDuelRequest = (
  bookId: number,
  topicId: string | null,
  opponent: DuelOpponent | null,
): CreateDuelRequest => ({
  bookId,
  topicId,
  presenceId: opponent?.presenceId ?? null,
  code: opponent?.code ?? null,
  friend: opponent?.friend ?? null,
  random: opponent === null,
})

export function createdDuelEvent(opponent: DuelOpponent | null) {
  if (!opponent) return 'duel_created_random'
  if (opponent.code) return 'duel_created_code'
  return opponent.friend ? 'duel_created_friend' : 'duel_created_invite'
}
