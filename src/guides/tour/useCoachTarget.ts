import { type RefObject, useEffectEvent, useLayoutEffect, useState } from 'react'
import { type CoachTargetView, trackCoachTarget } from './trackCoachTarget'

interface Search {
  /** Changes with every step, which starts a new search. */
  stepKey: string
  target: string | undefined
  waitMs: number
  /**
   * The time already spent waiting for the missing targets of the steps just before. It is subtracted from `waitMs`,
   * because this target has had that time to appear too.
   */
  waitedMs: RefObject<number>
}

/** Returns the state of the search for the step's target, and its current position once it is found. */
export function useCoachTarget({ stepKey, target, waitMs, waitedMs }: Search): CoachTargetView {
  const [seen, setSeen] = useState<{ stepKey: string; view: CoachTargetView }>()
  const search = useEffectEvent(() => {
    if (!target) return
    return trackCoachTarget(target, {
      waitMs: waitMs - waitedMs.current,
      report: view => setSeen({ stepKey, view }),
    })
  })
  useLayoutEffect(() => search(), [stepKey])
  if (!target) return { state: 'none' }
  return seen?.stepKey === stepKey ? seen.view : { state: 'searching' }
}
