import type { ReactNode } from 'react'
import { useScreenCovered } from '@/ui/sheet/screenCover'

/** Wraps the pages and the navigation, and pauses their looping animations while a sheet covers the screen. */
export function PageUnderlay({ children }: { children: ReactNode }) {
  const isCovered = useScreenCovered()
  return (
    <div className="contents" data-page-covered={isCovered || undefined}>
      {children}
    </div>
  )
}
