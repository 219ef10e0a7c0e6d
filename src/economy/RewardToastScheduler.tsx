import { useEffect } from 'react'
import { holdBalance } from './balanceChange'
import { flushRewardQueue, useRewardQueue } from './rewards'

/** Rewards that come within this time of each other are shown as one change. */
const groupingMs = 450

/** Shows the rewards that wait. It is mounted once, by the root screen. */
export function RewardToastScheduler() {
  const queue = useRewardQueue(rewards => rewards.queue)
  const hasAfarin = queue.some(({ currency }) => currency === 'afarin')
  const hasVelmor = queue.some(({ currency }) => currency === 'velmor')

  useEffect(() => {
    if (!queue.length) return
    const timer = setTimeout(flushRewardQueue, groupingMs)
    return () => clearTimeout(timer)
  }, [queue])

  // The new balance is often known before its reward plays; the pill keeps the old one until then.
  useEffect(() => (hasAfarin ? holdBalance('afarin') : undefined), [hasAfarin])
  useEffect(() => (hasVelmor ? holdBalance('velmor') : undefined), [hasVelmor])
  return null
}
