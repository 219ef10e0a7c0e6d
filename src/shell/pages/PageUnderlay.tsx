import { type ReactNode, useRef } from 'react'
import { useLoopHold } from '@/ui/motion/useLoopHold'
import { useScreenCovered } from '@/ui/sheet/screenCover'

/** Pages and navigation: they rest while a sheet covers the whole screen. */
export function PageUnderlay({ children }: { children: ReactNode }) {
  const root = useRef<HTMLDivElement>(null)
  const isCovered = useScreenCovered()
  useLoopHold(root, !isCovered, 'data-cover-loop-held')
  return (
    <div ref={root} className="contents" data-page-covered={isCovered || undefined}>
      {children}
    </div>
  )
}
