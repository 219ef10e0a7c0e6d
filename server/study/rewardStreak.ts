import type { RewardItem } from '@/core/session/records'
import type { ApiServer } from '../core/server'
import type { Account } from '../core/state'
import { studyRuns } from './days'

/**
 * The seventh day of each run is rewarded, as the week's row of flames promises, and the first thirty days in a row. All
 * runs are looked at, because a phone that was offline may tell of one that is long over.
 */
export function rewardStreak(
  { clock, ledger }: ApiServer,
  student: Account,
  tellReward: (reward: RewardItem | null) => void,
) {
  const runs = studyRuns(student, clock.now())
  for (const [index, run] of runs.filter(({ length }) => length >= 7).entries()) {
    // A day that is heard of late can make another day the seventh, so the reward may stand under any day of the run. The
    // student's first stands under no day, as in the accounts from when there was only that one.
    const isRewarded = run.some(day => ledger.counted(student, 'afarin', 'streak_7', day))
    if (!isRewarded) tellReward(ledger.grant(student, 'streak_7', index ? run[6]! : 'first'))
  }
  if (runs.some(({ length }) => length >= 30)) tellReward(ledger.grant(student, 'streak_30', 'first'))
}
