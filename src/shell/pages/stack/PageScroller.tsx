/*
 * Gives a page its scroll frame and, if a refresh callback is passed, pull-to-refresh. The disc is
 * a sibling of the frame, so it doesn't scroll with the content.
 */
import { type ReactNode, useState } from 'react'
import { mergeClassNames } from '@/ui/mergeClassNames'
import { PullToRefresh } from './PullToRefresh'

interface PageScrollerProps {
  /** Adds top padding, so that the content starts below the system's status bar. */
  padTop?: boolean
  onRefresh?: () => Promise<unknown>
  children: ReactNode
}

export function PageScroller({ padTop = false, onRefresh, children }: PageScrollerProps) {
  // State instead of a ref: setting it renders again, and only then is there an element to hand to
  // `PullToRefresh`.
  const [frame, setFrame] = useState<HTMLElement | null>(null)
  return (
    <>
      <div
        ref={setFrame}
        data-scroll-frame
        className={mergeClassNames(
          'no-scrollbar h-full overflow-x-hidden overflow-y-auto overscroll-y-contain',
          padTop && 'pt-(--study-safe-area-top)',
        )}
      >
        {children}
      </div>
      {onRefresh && frame && <PullToRefresh frame={frame} onRefresh={onRefresh} />}
    </>
  )
}
