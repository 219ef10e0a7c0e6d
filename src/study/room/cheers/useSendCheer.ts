import { type QueryClient, useMutation, useQueryClient } from '@tanstack/react-query'
import { ApiError } from '@/core/api/apiError'
import { trackEvent } from '@/core/telemetry/telemetry'
import { adoptAfarinBalance } from '@/economy/afarinBalance'
import { alreadyCounted, announceBalanceChange } from '@/economy/balanceChange'
import { isOutcomeUnknown } from '@/economy/economyApi'
import { showToast } from '@/ui/toast/toast'
import { type CheerResult, cheerResultSchema } from '../data/cheerInbox'
import { type CheerKind, cheerTable, isSpecialCheer } from '../data/cheers'
import { sendRoom } from '../data/readRoom'
import type { RoomCard } from '../data/roomCard'
import { boardQueryKey, fetchRoomCard, isGoneError, roomCardQueryKey } from '../data/roomQueries'
import { type CachedBoard, cheeredBoard, cheeredCard } from './cheerAnswer'

type Receiver = Pick<RoomCard, 'presence_id' | 'first_name'>

/** Sends a cheer. The answer updates the person's card, the boards and the balance, without another request. */
export function useSendCheer({ presence_id: presenceId, first_name: name }: Receiver) {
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
    async onError(error, kind) {
      const queryKey = roomCardQueryKey(presenceId)
      // The cheer may have arrived, and have cost afarin, although its answer did not. The card knows.
      const card = isOutcomeUnknown(error) && (await fetchRoomCard(presenceId).catch(() => null))
      if (card) cache.setQueryData<RoomCard>(queryKey, known => known && card)
      else void cache.invalidateQueries({ queryKey })
      if (card && isSent(card, kind)) return
      if (isGoneError(error)) showToast.error(`${name} الان تو اتاق نیست.`)
      else showToast.error(error instanceof ApiError ? error.message : 'نرسید؛ دوباره امتحان کن.')
    },
  })
}

const isSent = ({ my_cheer, my_specials }: RoomCard, kind: CheerKind) =>
  my_cheer === kind || my_specials.some(special => special === kind)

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
