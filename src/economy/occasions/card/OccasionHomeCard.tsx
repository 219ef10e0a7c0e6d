import { useState } from 'react'
import { trackEvent } from '@/core/telemetry/telemetry'
import { useScreenSeen } from '@/ui/env/screenActive'
import { useSplashDone } from '@/ui/env/splashDone'
import { useOccasionState } from '../useOccasionState'
import { OccasionCardView } from './OccasionCardView'

/** Draws nothing unless an occasion is announced or open. */
export function OccasionHomeCard({ onOpen }: { onOpen: () => void }) {
  const { occasion, claimed, locked, now } = useOccasionState(true)
  const isSplashDone = useSplashDone()
  const isSeen = useScreenSeen() && isSplashDone
  // A card that comes while the student looks would push the others from under her finger. It stands below them all until
  // she looks away.
  const [isLate, setLate] = useState(!occasion)
  if (isLate && occasion && !isSeen) setLate(false)
  function open() {
    trackEvent('occasion_card_tap')
    onOpen()
  }
  if (!occasion) return null
  return (
    <div className={isLate ? 'order-last' : undefined}>
      <OccasionCardView occasion={occasion} claimed={claimed} locked={locked} now={now} onOpen={open} />
    </div>
  )
}
