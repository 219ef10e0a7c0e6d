import type { RewardItem } from '@/core/session/records'
import type { ApiServer } from '../core/server'
import type { Account } from '../core/state'
import { streakOf } from './days'

/** Days in a row are rewarded when the student first gets that far. */
export function rewardStreak(
  { clock, ledger }: ApiServer,
  student: Account,
  tellReward: (reward: RewardItem | null) => void,
) {
  const run = streakOf(student, clock.now())
  if (run >= 7) tellReward(ledger.grant(student, 'streak_7', 'first'))
  if (run >= 30) tellReward(ledger.grant(student, 'streak_30', 'first'))
}
