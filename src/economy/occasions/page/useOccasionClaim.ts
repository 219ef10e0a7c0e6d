import { useState } from 'react'
import { ApiError } from '@/core/api/apiError'
import { trackEvent, trackImportantEvent } from '@/core/telemetry/telemetry'
import { wait } from '@/core/time/wait'
import { vibrate } from '@/ui/device/vibrate'
import { claimOccasion, requestGuestGift } from '../occasionApi'
import { readOccasionSource } from '../occasionSource'
import type { OccasionInfo } from '../occasionTimes'
import { readPendingOccasionGift, writePendingOccasionGift } from '../pendingGift'
import { useSettleClaim } from '../settleClaim'

interface OccasionClaim {
  phase: 'closed' | 'opening' | 'open'
  /** The amount that was revealed during this visit. */
  revealed: number | null
  /** False if the server answered that the account had the gift already. */
  fresh: boolean
  error: string | null
}

const closed: OccasionClaim = { phase: 'closed', revealed: null, fresh: false, error: null }

const shortestOpeningMs = 900

/** Holds a successful answer back, so that the chest shakes long enough to be seen. A failure comes through at once. */
async function afterShaking<Answer>(request: Promise<Answer>) {
  const [answer] = await Promise.all([request, wait(shortestOpeningMs)])
  return answer
}

export function useOccasionClaim(occasion: OccasionInfo | null, signedIn: boolean) {
  const [claim, setClaim] = useState(closed)
  const settleClaim = useSettleClaim()

  async function take() {
    if (!occasion || claim.phase !== 'closed') return
    setClaim({ ...closed, phase: 'opening' })
    const opening = signedIn ? claimForAccount(occasion, settleClaim) : drawAsGuest(occasion)
    try {
      const { amount, fresh } = await opening
      setClaim({ phase: 'open', revealed: amount, fresh, error: null })
      vibrate([18, 40, 28])
    } catch (failure) {
      trackImportantEvent('occasion_claim_failed')
      setClaim({ ...closed, error: describeFailure(failure) })
    }
  }
  return { ...claim, take }
}

async function claimForAccount({ slug }: OccasionInfo, settleClaim: (amount: number) => Promise<void>) {
  const stored = readPendingOccasionGift()
  const pending = stored?.slug === slug ? stored : null
  const source = pending?.src || readOccasionSource() || 'app'
  const answer = await afterShaking(claimOccasion(slug, pending?.token, source))
  if (pending) writePendingOccasionGift(null)
  await settleClaim(answer.amount)
  trackEvent('occasion_gift_claimed')
  return { amount: answer.amount, fresh: answer.new }
}

async function drawAsGuest({ slug, theme, title, giftLabel }: OccasionInfo) {
  const src = readOccasionSource()
  const { amount, token } = await afterShaking(requestGuestGift(slug, src))
  writePendingOccasionGift({ slug, amount, token, src, theme, title, giftLabel })
  trackEvent('occasion_guest_gift')
  return { amount, fresh: true }
}

const describeFailure = (failure: unknown) =>
  (failure instanceof ApiError && failure.message) || 'نشد! اینترنتت رو چک کن و دوباره بزن.'
