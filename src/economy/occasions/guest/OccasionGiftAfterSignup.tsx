import { useEffect, useEffectEvent, useRef, useState } from 'react'
import { trackEvent } from '@/core/telemetry/telemetry'
import { StudyDrawer } from '@/ui/sheet/StudyDrawer'
import { useLastShown } from '@/ui/sheet/useLastShown'
import { claimOccasion, isOccasionGone } from '../occasionApi'
import { readOccasionSource } from '../occasionSource'
import { readPendingOccasionGift, writePendingOccasionGift } from '../pendingGift'
import { announceGift, useSettleClaim } from '../settleClaim'
import { useOccasionState } from '../useOccasionState'
import { type ClaimedGift, OccasionGiftResult } from './OccasionGiftResult'

/** Claims the gift that the student opened as a guest. The claim goes out at once, but its sheet waits for `active`. */
export function OccasionGiftAfterSignup({ active }: { active: boolean }) {
  // This keeps the query in the cache, so that the claimed amount can be written into it.
  useOccasionState(true)
  const settleClaim = useSettleClaim()
  const [result, setResult] = useState<ClaimedGift | null>(null)
  const shown = useLastShown(result)
  const hasTried = useRef(false)

  const claimOnce = useEffectEvent(async () => {
    if (hasTried.current) return
    hasTried.current = true
    setResult(await claimPendingGift(settleClaim))
  })
  useEffect(() => void claimOnce(), [])

  function close() {
    setResult(null)
    if (result?.fresh) announceGift(result.amount, result.gift.giftLabel)
  }
  return (
    <StudyDrawer
      open={active && result !== null}
      onOpenChange={open => open || close()}
      title={shown?.gift.title}
      maxHeight="85%"
      layer={96}
    >
      {shown && <OccasionGiftResult result={shown} onDone={close} />}
    </StudyDrawer>
  )
}

async function claimPendingGift(settleClaim: (amount: number) => Promise<void>): Promise<ClaimedGift | null> {
  const gift = readPendingOccasionGift()
  if (!gift) return null
  try {
    const answer = await claimOccasion(gift.slug, gift.token, gift.src ?? readOccasionSource())
    writePendingOccasionGift(null)
    await settleClaim(answer.amount)
    trackEvent('occasion_gift_after_signup')
    return { gift, amount: answer.amount, fresh: answer.new }
  } catch (failure) {
    // After any other failure the gift stays stored, and the next start of the app tries again.
    if (isOccasionGone(failure)) writePendingOccasionGift(null)
    return null
  }
}
