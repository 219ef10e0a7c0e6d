import { useEffect, useState } from 'react'
import type { VesselPour } from './vesselPour'

/** A gift is poured after this pause, in which its sheet slides in or its chest bursts open. */
export const pourAfterMs = 450

/** Returns the pour that fills a vessel with a gift, or undefined until it is due. */
export function usePresentPour(isWanted: boolean) {
  const [pour, setPour] = useState<VesselPour>()
  const isWaiting = isWanted && !pour
  useEffect(() => {
    if (!isWaiting) return
    const timer = setTimeout(() => setPour({ kind: 'present', id: Date.now() }), pourAfterMs)
    return () => clearTimeout(timer)
  }, [isWaiting])
  return pour
}
