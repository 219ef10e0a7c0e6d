import { type QueryClient, useMutation, useQueryClient } from '@tanstack/react-query'
import { ApiError } from '@/core/api/apiError'
import { trackEvent } from '@/core/telemetry/telemetry'
import { adoptAfarinBalance } from '@/economy/afarinBalance'
import { alreadyCounted, announceBalanceChange } from '@/economy/balanceChange'
import { showToast } from '@/ui/toast/toast'
import { type CheerResult, cheerResultSchema } from '../data/cheerInbox'
import { type CheerKind, cheerTable, isSpecialCheer } from '../data/cheers'
import { sendRoom } from '../data/readRoom'
import type { RoomCard } from '../data/roomCard'
import { boardQueryKey, roomCardQueryKey } from '../data/roomQueries'
import { type CachedBoard, cheeredBoard, cheeredCard } from './cheerAnswer'

/** Sends a cheer. The answer updates the person's card, the boards and the balance, without another request. */
export function useSendCheer(presenceId: string) {
  const cache = useQueryClient()
  return useMutation({
    async mutationFn(kind: CheerKind) {
      const sentAt = Date.now()
      const answer = await sendRoom('POST', 'room/cheers', { presence_id: presenceId, kind })
      return { out: cheerResultSchema.parse(answer), sentAt }
    },
    networkMode: 'always',
    async onSuccess({ out, sentAt }, kind) {
      trackEvent(isSpecialCheer(kind) ? 'cheer_special_sent' : 'cheer_sent')
      if (isSpecialCheer(kind) && out.price > 0) {
        adoptAfarinBalance(out.afarin_balance, sentAt)
        const reason = `تشویق «${cheerTable[kind].label}»`
        announceBalanceChange({ currency: 'afarin', delta: -out.price, reason, at: alreadyCounted })
      }
      await showCheer(cache, presenceId, { ...out, kind })
    },
    onError(error) {
      showToast.error(error instanceof ApiError ? error.message : 'نرسید؛ دوباره امتحان کن.')
      // The cheer may have arrived although its answer did not. The card then stops offering it.
      void cache.invalidateQueries({ queryKey: roomCardQueryKey(presenceId) })
    },
  })
}

async function showCheer(cache: QueryClient, presenceId: string, result: CheerResult) {
  const cardKey = roomCardQueryKey(presenceId)
  // An answer that is under way was made before the cheer. The first answer of a query is waited for all the same.
  const predicate = ({ state }: { state: { data: unknown } }) => state.data !== undefined
  await Promise.all([
    cache.cancelQueries({ queryKey: cardKey, predicate }),
    cache.cancelQueries({ queryKey: boardQueryKey, predicate }),
  ])
  // The card's minutes are counted from its arrival, so it keeps its age.
  const updatedAt = cache.getQueryState(cardKey)?.dataUpdatedAt
  cache.setQueryData<RoomCard>(cardKey, card => card && cheeredCard(card, result), { updatedAt })
  cache.setQueriesData<CachedBoard>(
    { queryKey: boardQueryKey },
    board => board && cheeredBoard(board, presenceId, result.kind),
  )
}
