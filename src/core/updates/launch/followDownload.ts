import { changeLaunchState, setLaunchShare } from '../../launch/launchProgress'
import type { BundleOffer } from '../check/launchCheck'
import { stageBundle } from '../check/stageBundle'

// The student waits longer for a bundle that the app must not go on without.
const patience = { forced: { allMs: 90_000, silenceMs: 30_000 }, other: { allMs: 25_000, silenceMs: 8000 } }
const watchMs = 500

/** Stages the bundle and shows its progress on the splash, until it is there or takes too long to wait for. */
export function followDownload(offer: BundleOffer, forced: boolean): Promise<'done' | 'failed' | 'slow'> {
  const { allMs, silenceMs } = patience[forced ? 'forced' : 'other']
  const startedAt = performance.now()
  let progressAt = startedAt
  let best = 0
  const staged = stageBundle(offer, forced, ({ share = 0, bytes }) => {
    if (bytes) changeLaunchState({ bytes })
    if (share <= best) return
    best = share
    progressAt = performance.now()
    setLaunchShare(share)
  })
  return new Promise(resolve => {
    const watch = setInterval(() => {
      const now = performance.now()
      if (now - startedAt >= allMs || now - progressAt >= silenceMs) end('slow')
    }, watchMs)
    function end(outcome: 'done' | 'failed' | 'slow') {
      clearInterval(watch)
      resolve(outcome)
    }
    staged.then(
      () => end('done'),
      () => end('failed'),
    )
  })
}
