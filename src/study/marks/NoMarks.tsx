import type { ReactNode } from 'react'
import { useAskAgain } from '@/ui/activity/useAskAgain'
import { Skeleton } from '@/ui/indicators/Skeleton'
import { NotArrived } from '@/ui/surfaces/NotArrived'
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
  if (bookRef === null || arrival === 'here') return children
  if (arrival === 'coming') {
    return (
      <div aria-busy className="flex flex-col gap-2">
        <Skeleton rounded="lg" className="h-17" />
        <Skeleton rounded="lg" className="h-17" />
      </div>
    )
  }
  return <MissingMarks bookRef={bookRef} />
}

function MissingMarks({ bookRef }: { bookRef: string }) {
  const retry = () => syncBookMarks(bookRef)
  useAskAgain(retry)
  return <NotArrived title="نشانه‌هات نرسید" onRetry={retry} />
}
