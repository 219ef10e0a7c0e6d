import { type ReactNode, useRef } from 'react'
import { useLoopHold } from '@/ui/motion/useLoopHold'
import { useScreenCovered } from '@/ui/sheet/screenCover'

/** Wraps the pages and the navigation, and pauses their looping animations while a sheet covers the screen. */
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
