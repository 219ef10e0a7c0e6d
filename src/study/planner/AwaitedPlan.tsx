import { useQueryClient } from '@tanstack/react-query'
import { RetryButton } from '@/ui/controls/RetryButton'
import { Icon } from '@/ui/icons/Icon'
import { Skeleton } from '@/ui/indicators/Skeleton'
import { Card } from '@/ui/surfaces/Card'
import { EmptyState } from '@/ui/surfaces/EmptyState'
import { studyBootstrapQuery } from '../data/sync/bootstrapQuery'
import type { useAwaitedPlan } from './data/useAwaitedPlan'

/** Stands in place of an empty list whose tasks may still come from the server. */
export function AwaitedPlan({ state }: { state: NonNullable<ReturnType<typeof useAwaitedPlan>> }) {
  const client = useQueryClient()
  if (state === 'coming') {
    return (
      <div aria-busy className="flex flex-col gap-2">
        <Skeleton rounded="lg" className="h-24" />
        <Skeleton rounded="lg" className="h-17" />
        <Skeleton rounded="lg" className="h-17" />
      </div>
    )
  }
  return (
    <Card role="status" pad="none">
      <EmptyState
        visual={<Icon name="cloudoff" size={32} className="text-faint" />}
        title="برنامه‌ات هنوز نرسیده"
        body="وصل که شدی، خودش میاد اینجا. کار تازه رو همین الان هم می‌تونی بنویسی."
        action={<RetryButton onRetry={() => client.refetchQueries({ queryKey: studyBootstrapQuery.queryKey })} />}
      />
    </Card>
  )
}
