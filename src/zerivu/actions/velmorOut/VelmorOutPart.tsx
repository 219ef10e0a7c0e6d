import { useState } from 'react'
import { isCostExact, useEconomyConfig, useInviterReward } from '@/economy/economyConfig'
import { InviteSheet } from '@/economy/invite/InviteSheet'
import { useWalletQuery } from '@/economy/walletQuery'
import { useWalletSummary } from '@/economy/walletSummary'
import type { CardActions } from '../CardActions'
import type { VelmorOut } from '../cardRecords'
import { OutOfVelmorCard } from './OutOfVelmorCard'
import { useAutoAsk } from './useAutoAsk'
import { useVelmorConversion } from './useVelmorConversion'

interface VelmorOutPartProps {
  messageId: string
  out: VelmorOut
  busy: boolean
  actions: Pick<CardActions, 'again' | 'faster' | 'fastCost' | 'canAskAgain' | 'soughtPhotos' | 'onNotice'>
}

/** The out-of-velmor card with the student's wallet. */
export function VelmorOutPart({ messageId, out, busy, actions }: VelmorOutPartProps) {
  const summary = useWalletSummary()
  const available = useIsWalletRead() ? summary.available : 0
  const conversion = useVelmorConversion(actions.onNotice)
  const inviteGift = useInviterReward()
  const exact = isCostExact(useEconomyConfig())
  const [isInviting, setIsInviting] = useState(false)
  const ready = !busy && actions.canAskAgain && available >= out.needed
  const asking = useAutoAsk({ messageId, ready, onAsk: actions.again })

  return (
    <>
      <OutOfVelmorCard
        out={out}
        photosGone={!actions.canAskAgain && !actions.soughtPhotos.length}
        available={available}
        gift={summary.gift?.total}
        asking={asking}
        onAsk={actions.again}
        fastCost={busy || !actions.canAskAgain ? null : actions.fastCost}
        onAskFast={actions.faster}
        {...conversion}
        inviteGift={inviteGift}
        onInvite={() => setIsInviting(true)}
        exact={exact}
      />
      <InviteSheet open={isInviting} onClose={() => setIsInviting(false)} />
    </>
  )
}

/**
 * The balance that is known when the question is refused is from before the refusal, and may seem to be enough. Returns
 * true once it has been read again.
 */
function useIsWalletRead() {
  const { fetchStatus, isError } = useWalletQuery()
  const [isRead, setIsRead] = useState(false)
  if (!isRead && fetchStatus === 'idle' && !isError) setIsRead(true)
  return isRead
}
