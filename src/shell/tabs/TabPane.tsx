import { type ReactNode, useEffect, useRef } from 'react'
import { runWhenIdle } from '@/core/time/idle'
import { ScreenActiveContext, useScreenActive } from '@/ui/env/screenActive'
import { useLoopHold } from '@/ui/motion/useLoopHold'
import { PageScroller } from '../pages/stack/PageScroller'
import styles from './tabPager.module.css'

interface TabPaneProps {
  shown: boolean
  /** True when the tab is too far away to be seen, even while the strip scrolls. */
  far: boolean
  /** True for the active tab and for the tab on which the strip last settled. All other tabs are inert. */
  reachable: boolean
  /** False while only the tab's skeleton is there. */
  isBuilt: boolean
  onRefresh?: () => Promise<unknown>
  children: ReactNode
}

export function TabPane({ shown, far, reachable, isBuilt, onRefresh, children }: TabPaneProps) {
  const root = useRef<HTMLElement>(null)
  const isActive = useScreenActive() && shown
  useLoopHold(root, shown, 'data-pane-loop-held')
  useEffect(() => (isBuilt ? runWhenIdle(() => layOut(root.current!)) : undefined), [isBuilt])
  return (
    <section
      ref={root}
      className={styles.pane}
      data-paused={!shown || undefined}
      data-far={far || undefined}
      aria-hidden={!shown || undefined}
      inert={!reachable}
    >
      <ScreenActiveContext value={isActive}>
        <PageScroller padTop onRefresh={isActive ? onRefresh : undefined}>
          {children}
        </PageScroller>
      </ScreenActiveContext>
    </section>
  )
}

/**
 * The browser leaves out the layout of a tab that is far away, and does it when a tap shows the tab. Asking for the place
 * of something inside does it ahead of time.
 */
const layOut = (pane: HTMLElement) => pane.querySelector('[data-scroll-frame] *')?.getBoundingClientRect()
