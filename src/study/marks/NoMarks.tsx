import type { ReactNode } from 'react'
import { offlineText } from '@/core/api/apiError'
import { RetryButton } from '@/ui/controls/RetryButton'
import { useOnline } from '@/ui/env/signals'
import { Icon } from '@/ui/icons/Icon'
import { Skeleton } from '@/ui/indicators/Skeleton'
import { EmptyState } from '@/ui/surfaces/EmptyState'
import { useMarksArrival } from './marksArrival'
import { syncBookMarks } from './marksSync'

interface NoMarksProps {
  /** It is null for a file whose marks stay on the device. */
  bookRef: string | null
  /** Says that the student has made none. */
  children: ReactNode
}

/** Stands in place of an empty list of marks. On a new device, marks may still come from the server. */
export function NoMarks({ bookRef, children }: NoMarksProps) {
  const arrival = useMarksArrival(bookRef)
  const isOnline = useOnline()
  if (bookRef === null || arrival === 'here') return children
  if (arrival === 'coming') {
    return (
      <div aria-busy className="flex flex-col gap-2">
        <Skeleton rounded="lg" className="h-17" />
        <Skeleton rounded="lg" className="h-17" />
      </div>
    )
  }
  return (
    <div role="status">
      <EmptyState
        visual={<Icon name="cloudoff" size={34} className="text-faint" />}
        title="نشانه‌هات نرسید"
        body={isOnline ? 'یه مشکلی پیش اومد؛ دوباره امتحان کن.' : offlineText}
        action={<RetryButton onRetry={() => syncBookMarks(bookRef)} />}
      />
    </div>
  )
}
