import { type QueryClient, useMutation, useQueryClient } from '@tanstack/react-query'
import { ApiError } from '@/core/api/apiError'
import { isRecord } from '@/core/api/readBody'
import { notifyLocalChange } from '@/core/bus/invalidationBus'
import { alreadyCounted, announceBalanceChange } from '../../balanceChange'
import { fetchWallet, isOutcomeUnknown, redeemCode, shortTimeoutMs } from '../../economyApi'
import { adoptWallet, walletQuery } from '../../walletQuery'

/** Redeems a code for whatever the server gives for it: velmor, or a handout. */
export function useRedeemCode() {
  const client = useQueryClient()
  return useMutation({
    networkMode: 'always',
    mutationFn: (code: string) => redeemOrFindDone(client, code),
    onSuccess: async ({ wallet, amount, resource_id }) => {
      await adoptWallet(client, wallet)
      if (resource_id) return notifyLocalChange('catalog')
      notifyLocalChange('wallet')
      announceBalanceChange({ currency: 'velmor', delta: amount, reason: 'کد شارژ', at: alreadyCounted })
    },
    onError: error => {
      // The code may have been taken all the same.
      if (isOutcomeUnknown(error)) notifyLocalChange('wallet', 'catalog')
    },
  })
}

/**
 * When the answer is lost, a reserve that has grown shows that the code was taken. Another try would only be told that it
 * is used.
 */
async function redeemOrFindDone(client: QueryClient, code: string) {
  const shown = client.getQueryState(walletQuery.queryKey)
  // A wallet that the device has kept since an earlier visit says nothing about this code.
  const before = shown?.dataUpdatedAt ? shown.data : undefined
  try {
    return await redeemCode(code)
  } catch (error) {
    const wallet = before && isOutcomeUnknown(error) && (await fetchWallet(shortTimeoutMs).catch(() => null))
    if (!wallet || wallet.reserve <= before.reserve) throw error
    return { wallet, amount: wallet.reserve - before.reserve, resource_id: null, resource_title: null }
  }
}

export function redeemErrorText(error: unknown) {
  const detail = error instanceof ApiError && isRecord(error.body) && error.body.detail
  const message = isRecord(detail) && detail.message
  return message && typeof message === 'string' ? message : 'ثبت نشد؛ اینترنت رو چک کن و دوباره امتحان کن.'
}
