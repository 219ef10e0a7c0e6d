import { type ReactNode, useRef } from 'react'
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
  onRefresh?: () => Promise<unknown>
  children: ReactNode
}

export function TabPane({ shown, far, reachable, onRefresh, children }: TabPaneProps) {
  const root = useRef<HTMLElement>(null)
  const isActive = useScreenActive() && shown
  useLoopHold(root, shown, 'data-pane-loop-held')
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
