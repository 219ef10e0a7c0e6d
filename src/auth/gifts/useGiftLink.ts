import { useQueryClient } from '@tanstack/react-query'
import { useEffect, useState } from 'react'
import { openDrawerCount } from '@/core/history/drawerHistory'
import { trackEvent } from '@/core/telemetry/telemetry'
import { useInviteQuery } from '@/economy/inviteQuery'
import { isRewardShowing } from '@/economy/rewards'
import { useSplashDone } from '@/ui/env/splashDone'
import { campaignOfferQuery } from '../authApi'
import type { CampaignOffer } from '../authRecords'
import { findUntoldGiftCode, isGiftWorthTelling } from './giftLink'
import { markGiftCodesTold } from './toldGifts'

const firstTryMs = 1200
const retryMs = 1000

const isBusy = () => document.hidden || openDrawerCount() > 0 || isRewardShowing()

/** The gift of a link that a student with an account has opened, found at a quiet moment and once for each code. */
export function useGiftLink(active: boolean) {
  const client = useQueryClient()
  const splashDone = useSplashDone()
  const ownInvite = useInviteQuery()
  const [gift, setGift] = useState<CampaignOffer | null>(null)
  const [open, setOpen] = useState(false)
  const [links, setLinks] = useState(0)

  useEffect(() => {
    const checkAgain = () => setLinks(count => count + 1)
    window.addEventListener('velmor:gift-link', checkAgain)
    return () => window.removeEventListener('velmor:gift-link', checkAgain)
  }, [])

  const ready = active && splashDone && !ownInvite.isPending && !open
  const ownCode = ownInvite.data?.code
  useEffect(() => {
    const code = ready ? findUntoldGiftCode(ownCode) : null
    if (!code) return
    let left = false
    const attempt = async () => {
      if (isBusy()) {
        timer = setTimeout(attempt, retryMs)
        return
      }
      // A code that could not be looked up is tried again at the next check.
      const offer = await client.fetchQuery({ ...campaignOfferQuery(code), staleTime: 60_000 }).catch(() => undefined)
      if (left || offer === undefined) return
      // Another sheet may have opened while the code was looked up.
      if (isBusy()) return attempt()
      markGiftCodesTold([code])
      if (!isGiftWorthTelling(offer)) return
      trackEvent('gift_link_signed_in_shown')
      setGift(offer)
      setOpen(true)
    }
    let timer = setTimeout(attempt, firstTryMs)
    return () => {
      left = true
      clearTimeout(timer)
    }
  }, [client, ready, ownCode, links])

  return { gift, open, setOpen }
}
