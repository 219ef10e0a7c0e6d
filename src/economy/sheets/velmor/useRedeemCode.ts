import { useMutation, useQueryClient } from '@tanstack/react-query'
import { ApiError } from '@/core/api/apiError'
import { isRecord } from '@/core/api/readBody'
import { notifyLocalChange } from '@/core/bus/invalidationBus'
import { alreadyCounted, announceBalanceChange } from '../../balanceChange'
import { isOutcomeUnknown, redeemCode } from '../../economyApi'
import { adoptWallet } from '../../walletQuery'

/** Redeems a code for whatever the server gives for it: velmor, or a handout. */
export function useRedeemCode() {
  const client = useQueryClient()
  return useMutation({
    networkMode: 'always',
    mutationFn: (code: string) => redeemCode(code),
    onSuccess: async ({ wallet, amount, resource_id }) => {
      await adoptWallet(client, wallet)
      if (resource_id) return notifyLocalChange('catalog')
      notifyLocalChange('wallet')
      announceBalanceChange({ currency: 'velmor', delta: amount, reason: 'کد شارژ', at: alreadyCounted })
    },
    onError: error => {
      // The code may have been taken, and another try would only say that it is used.
      if (isOutcomeUnknown(error)) notifyLocalChange('wallet', 'catalog')
    },
  })
}

export function redeemErrorText(error: unknown) {
  const detail = error instanceof ApiError && isRecord(error.body) && error.body.detail
  const message = isRecord(detail) && detail.message
  return message && typeof message === 'string' ? message : 'ثبت نشد؛ اینترنت رو چک کن و دوباره امتحان کن.'
}
