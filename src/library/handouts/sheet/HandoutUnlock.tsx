/*
 * Lets a student get a locked handout by paying or by redeeming a code, and handles the replies of
 * both in one place. A reply that unlocks goes up to the parent; the other kind leaves the needed
 * amount in the state, which shows the shortfall above the buttons. With a code from the link the
 * gift card comes first and paying is the quieter choice; without one, paying leads and a code can
 * be typed below.
 */
import { useMutation, useQueryClient } from '@tanstack/react-query'
import { useState } from 'react'
import { toPersianDigits } from '@/core/format/persian'
import { announceBalanceChange } from '@/economy/balanceChange'
import { useWalletSummary } from '@/economy/walletSummary'
import { VelmorIcon } from '@/ui/brand/VelmorIcon'
import { Button } from '@/ui/controls/Button'
import { FieldError } from '@/ui/controls/FieldError'
import { markHandoutUnlocked } from '../../data/handoutQueries'
import { describeLibraryError, unlockHandout } from '../../data/libraryApi'
import type { HandoutEntry, UnlockResult } from '../../data/libraryRecords'
import { handoutPrice } from '../handoutRules'
import { HandoutCodeEntry, HandoutGiftCodeCard } from './HandoutCodes'

interface HandoutUnlockProps {
  entry: HandoutEntry
  /** The code that the handout's link carried. */
  code: string | null
  onUnlocked: () => void
  onGetVelmor: () => void
}

/** The ways to get a locked handout: paying for it, or redeeming a code. */
export function HandoutUnlock({ entry, code, onUnlocked, onGetVelmor }: HandoutUnlockProps) {
  const { id } = entry.resource
  const price = handoutPrice(entry)
  // Null until a reply says that the balance is too low. The test against null, not for
  // truthiness, would show the notice for an amount of 0 as well.
  const [needed, setNeeded] = useState<number | null>(null)
  const unlock = useUnlockHandout(id)

  // Receives replies from the pay button, the gift card and the code field. Checking `status` is
  // also what lets TypeScript read `needed` in the other case.
  function onReply(reply: UnlockResult) {
    if (reply.status === 'unlocked') onUnlocked()
    else setNeeded(reply.needed)
  }

  // Shared by both layouts, so paying behaves the same next to a gift code as on its own.
  const payButton = {
    block: true,
    loading: unlock.isPending,
    // The first argument is the mutation's variable, which it does not use, so the options have to
    // come second. This callback runs after the hook's own `onSuccess`, and not at all if the
    // component has been unmounted.
    onClick: () => unlock.mutate(undefined, { onSuccess: onReply }),
  }
  const error = <FieldError>{unlock.error && describeLibraryError(unlock.error)}</FieldError>
  return (
    <>
      {needed !== null && <Shortfall needed={needed} onGetVelmor={onGetVelmor} />}
      {code ? (
        <>
          <HandoutGiftCodeCard key={code} resourceId={id} code={code} price={price} onReply={onReply} />
          <Button variant="ghost" size="sm" {...payButton}>
            {`کد نمی‌خوام، با ${toPersianDigits(price)} ولمور باز کن`}
          </Button>
          {error}
        </>
      ) : (
        <>
          <Button size="lg" icon={<VelmorIcon size={20} />} {...payButton}>
            {`باز کردن با ${toPersianDigits(price)} ولمور`}
          </Button>
          {error}
          <p className="text-center text-[11.5px] text-faint">یک بار می‌پردازی و همیشه مال توست؛ روی همهٔ دستگاه‌هات.</p>
          <HandoutCodeEntry resourceId={id} onReply={onReply} />
        </>
      )}
    </>
  )
}

/** The cache and the balance are updated here, so that it also happens when the sheet was closed before the reply. */
function useUnlockHandout(resourceId: string) {
  const cache = useQueryClient()
  return useMutation({
    mutationFn: () => unlockHandout(resourceId),
    // The returned time reaches `onSuccess` as its third argument, so the balance change is dated
    // by when the payment was sent, not by when the reply came.
    onMutate: () => Date.now(),
    onSuccess: ({ status, spent }, _, sentAt) => {
      // A reply about a low balance counts as a success of the request too, but it unlocked
      // nothing, so the cache and the balance stay as they are.
      if (status !== 'unlocked') return
      markHandoutUnlocked(cache, resourceId)
      // The change is signed: 30 spent is announced as -30. A handout unlocked for nothing
      // announces no change.
      if (spent > 0) announceBalanceChange({ currency: 'velmor', delta: -spent, reason: 'جزوه', at: sentAt })
    },
    // A payment must fail at once while offline. By default it would be sent whenever the network returns.
    networkMode: 'always',
  })
}

/**
 * `needed` comes from the refused payment, while `available` is read from the wallet summary at
 * each render.
 */
function Shortfall({ needed, onGetVelmor }: { needed: number; onGetVelmor: () => void }) {
  const { available } = useWalletSummary()
  return (
    <div role="status" className="flex items-center gap-3 rounded-vm-lg bg-ember-quiet p-3">
      <div className="min-w-0 flex-1">
        <p className="font-extrabold text-[13.5px] text-ember-text">ولمور کمه</p>
        <p className="text-[12px] text-mut">
          {`این جزوه ${toPersianDigits(needed)} ولمور می‌خواد؛ الان ${toPersianDigits(available)} داری.`}
        </p>
      </div>
      <Button variant="ember" size="sm" onClick={onGetVelmor}>
        گرفتن ولمور
      </Button>
    </div>
  )
}
