import { type QueryClient, useQueryClient } from '@tanstack/react-query'
import { useEffect } from 'react'
import { z } from 'zod'
import { onAppResume } from '@/core/android/appLifecycle'
import { apiFetch } from '@/core/api/apiFetch'
import { rewardItemSchema } from '@/core/session/records'
import { trackEvent } from '@/core/telemetry/telemetry'
import { applyRewards } from '@/economy/rewards'
import { homeWidgetKey } from '../data/homeWidgetKey'
import { type HomeWidgetData, widgetGiftSchema } from '../data/widgetRecords'
import { readWidgetStatus } from '../homeWidget'

const claimReplySchema = z.object({ rewards: z.array(rewardItemSchema).catch([]), gift: widgetGiftSchema })

const claimWidgetGift = async () =>
  claimReplySchema.parse(
    await apiFetch('/api/v1/me/home-widget/added?platform=android', { method: 'POST', timeoutMs: 15_000 }),
  )

/**
 * Claims the gift for adding the widget: at once, whenever the app comes back, and when the returned function is called.
 * Nothing happens until the widget is on the phone's home screen.
 */
export function useWidgetGiftClaim(data: HomeWidgetData | undefined) {
  const client = useQueryClient()
  const isPending = isGiftPending(data)
  useEffect(() => {
    if (!isPending) return
    void claimGift(client)
    return onAppResume(() => void claimGift(client))
  }, [client, isPending])
  return () => void claimGift(client)
}

const isGiftPending = (data: HomeWidgetData | undefined) =>
  data !== undefined && !data.gift.claimed && data.gift.amount > 0

let isClaiming = false

/** Claims one at a time. A failed claim is made again at the next occasion. */
async function claimGift(client: QueryClient) {
  const isOpen = () => isGiftPending(client.getQueryData<HomeWidgetData>(homeWidgetKey))
  if (isClaiming || !isOpen()) return
  isClaiming = true
  try {
    const status = await readWidgetStatus()
    if (!status?.installed || !isOpen()) return
    const sentAt = Date.now()
    const { rewards, gift } = await claimWidgetGift()
    await client.cancelQueries({ queryKey: homeWidgetKey })
    client.setQueryData<HomeWidgetData>(homeWidgetKey, data => data && { ...data, gift })
    applyRewards(rewards, null, sentAt)
    if (rewards.length) trackEvent('widget_gift_claimed')
  } catch {
  } finally {
    isClaiming = false
  }
}
