import type { ReactNode } from 'react'
import { useAskAgain } from '@/ui/activity/useAskAgain'
import { Skeleton } from '@/ui/indicators/Skeleton'
import { NotArrived } from '@/ui/surfaces/NotArrived'
import { useMarksArrival } from './marksArrival'
import { syncBookMarks } from './marksSync'

interface MissingMarksProps {
  /** It is null for a file whose marks stay on the device. */
  bookRef: string | null
  /** Says that the student has made none. It is left out below marks that are there. */
  children?: ReactNode
}

/** Ends a list of marks. On a new device, some or all of them may still come from the server. */
export function MissingMarks({ bookRef, children }: MissingMarksProps) {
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
  return <FailedMarks bookRef={bookRef} title={children ? 'نشانه‌هات نرسید' : 'بقیهٔ نشانه‌هات نرسید'} />
}

function FailedMarks({ bookRef, title }: { bookRef: string; title: string }) {
  const retry = () => syncBookMarks(bookRef)
  useAskAgain(retry)
  return <NotArrived title={title} onRetry={retry} />
}
