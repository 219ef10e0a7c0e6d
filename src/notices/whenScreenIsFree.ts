import { flushSync } from 'react-dom'
import { openDrawerCount } from '@/core/history/drawerHistory'
import { isRewardShowing } from '@/economy/rewards'
import { getActiveTour } from '@/guides/tour/tourEngine'

const nextWaitMs = 1000

/**
 * Calls `run` once, when a sheet may open by itself: while no tour, sheet or reward is on the screen and the student
 * looks at it. Returns a function that cancels it.
 */
export function whenScreenIsFree(run: () => void, firstWaitMs = 2400) {
  const attempt = () => {
    const isFree = !getActiveTour() && openDrawerCount() === 0 && !isRewardShowing() && !document.hidden
    // Another sheet may be waiting for the same moment, and has to find this one open.
    if (isFree) flushSync(run)
    else timer = setTimeout(attempt, nextWaitMs)
  }
  let timer = setTimeout(attempt, firstWaitMs)
  return () => clearTimeout(timer)
}
