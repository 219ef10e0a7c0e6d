import { readText, writeText } from '@/core/storage/localStore'

const key = 'study.duel.friendsSeen'

/** Returns how many duel friends there were at the last fetch, or null if that isn't known. */
export function readDuelFriendsSeen() {
  const text = readText(key)
  return text === null ? null : Math.max(0, Math.floor(Number(text)) || 0)
}

export const writeDuelFriendsSeen = (count: number) => writeText(key, String(count))
