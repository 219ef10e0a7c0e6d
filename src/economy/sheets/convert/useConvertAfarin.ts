import { useMutation, useQueryClient } from '@tanstack/react-query'
import { notifyLocalChange } from '@/core/bus/invalidationBus'
import { randomId } from '@/core/randomId'
import { trackEvent } from '@/core/telemetry/telemetry'
import { adoptAfarinBalance } from '../../afarinBalance'
import { convertAfarin, isOutcomeUnknown } from '../../economyApi'
import { adoptWallet } from '../../walletQuery'

/** The conversion that has had no definite answer yet. It is kept here so that it outlives its sheet. */
let unanswered: { velmor: number; weekLeft: number; requestId: string } | null = null

/**
 * A repeated conversion keeps its request id, so that the server counts it once. If less of the week's share is left
 * than before, the student has seen that the earlier one went through, and is asking for another.
 */
export function conversionRequestId(velmor: number, weekLeft: number) {
  if (unanswered?.velmor !== velmor || unanswered.weekLeft !== weekLeft) {
    unanswered = { velmor, weekLeft, requestId: randomId() }
  }
  return unanswered.requestId
}

export function useConvertAfarin() {
  const client = useQueryClient()
  return useMutation({
    // Without a network the student is told so, instead of a conversion that runs by itself later.
    networkMode: 'always',
    mutationFn: async ({ velmor, requestId }: { velmor: number; requestId: string }) => {
      const sentAt = Date.now()
      const wallet = await convertAfarin(velmor, requestId)
      adoptAfarinBalance(wallet.afarin, sentAt)
      return wallet
    },
    onSuccess: async wallet => {
      unanswered = null
      trackEvent('afarin_convert')
      await adoptWallet(client, wallet)
      notifyLocalChange('afarin')
    },
    onError: error => {
      if (isOutcomeUnknown(error)) notifyLocalChange('wallet', 'afarin')
      else unanswered = null
    },
  })
}
