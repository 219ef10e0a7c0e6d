import { type RefObject, useLayoutEffect, useState } from 'react'
import { type CoachTargetView, trackCoachTarget } from './trackCoachTarget'

interface Search {
  /** Changes with every step; each has a search of its own. */
  stepKey: string
  target: string | undefined
  waitMs: number
  /** How long targets of steps just before were waited for in vain; this one had that time too. */
  waited: RefObject<number>
  isStill: boolean
}

/** Where the step's target stands now. */
export function useCoachTarget({ stepKey, target, waitMs, waited, isStill }: Search): CoachTargetView {
  const [seen, setSeen] = useState<{ stepKey: string; view: CoachTargetView }>()
  useLayoutEffect(() => {
    if (!target) return
    return trackCoachTarget(target, {
      waitMs: waitMs - waited.current,
      isStill,
      report: view => setSeen({ stepKey, view }),
    })
  }, [stepKey])
  if (!target) return { state: 'none' }
  return seen?.stepKey === stepKey ? seen.view : { state: 'searching' }
}
