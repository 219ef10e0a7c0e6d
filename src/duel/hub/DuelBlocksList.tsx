import { useMutation, useQuery, useQueryClient } from '@tanstack/react-query'
import { Button } from '@/ui/controls/Button'
import { Card } from '@/ui/surfaces/Card'
import { NotArrived } from '@/ui/surfaces/NotArrived'
import { unblockDuels } from '../data/duelApi'
import { duelBlocksQuery } from '../data/duelQueries'

/** The students whose invitations are blocked, each with a button that lifts the block. */
export function DuelBlocksList() {
  const client = useQueryClient()
  const { data: blocks, errorUpdateCount, refetch } = useQuery(duelBlocksQuery)
  const { mutate, isPending } = useMutation({
    mutationFn: unblockDuels,
    networkMode: 'always',
    onSuccess: () => client.invalidateQueries({ queryKey: duelBlocksQuery.queryKey }),
  })
  if (!blocks && errorUpdateCount > 0) return <NotArrived title="این فهرست نرسید" onRetry={refetch} />
  if (!blocks) return <p className="text-center text-faint">…</p>
  if (blocks.length === 0) return <p className="text-center text-[12.5px] text-mut">کسی رو نبستی.</p>
  return (
    <Card pad="none">
      <ul className="divide-y divide-line px-3.5">
        {blocks.map(({ id, firstName }) => (
          <li key={id} className="flex items-center gap-3 py-2">
            <span className="min-w-0 flex-1 truncate font-bold text-[13.5px] text-ink">{firstName}</span>
            <Button
              isFinal
              size="xs"
              variant="secondary"
              aria-label={`رفع ${firstName}`}
              disabled={isPending}
              onClick={() => mutate(id)}
            >
              رفع
            </Button>
          </li>
        ))}
      </ul>
    </Card>
  )
}
