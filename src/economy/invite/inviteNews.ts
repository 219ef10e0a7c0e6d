/*
 * Merges the unseen invite rewards into one moment with a summed amount and a joined list of
 * names. Items without a positive amount are dropped, ids included.
 */
import { toPersianDigits } from '@/core/format/persian'
import type { InviteNews } from '../economyRecords'

/** The rewards for invited friends that are celebrated together. */
export interface InviteRewardMoment {
  ids: string[]
  velmor: number
  /** Names the friends. */
  friends: string
  many: boolean
}

export function summarizeInviteNews(news: InviteNews | undefined): InviteRewardMoment | null {
  const items = news?.items.filter(item => item.velmor > 0) ?? []
  if (!items.length) return null
  const names = items.map(item => item.friend_name)
  // Three names become the first one and "2 other friends"; one or two are given in full.
  const named = names.length > 2 ? [names[0], `${toPersianDigits(names.length - 1)} دوست دیگه`] : names
  return {
    ids: items.map(item => item.id),
    velmor: items.reduce((sum, item) => sum + item.velmor, 0),
    friends: named.join(' و '),
    many: items.length > 1,
  }
}
