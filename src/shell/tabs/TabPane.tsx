import { type ReactNode, useEffect, useRef } from 'react'
import { runWhenIdle } from '@/core/time/idle'
import { ScreenActiveContext, useScreenActive } from '@/ui/env/screenActive'
import { useHasKeyboard } from '@/ui/env/signals'
import { useLoopHold } from '@/ui/motion/useLoopHold'
import { PageScroller } from '../pages/stack/PageScroller'
import styles from './tabPager.module.css'

interface TabPaneProps {
  shown: boolean
  /** True when the tab is too far away to be seen, even while the strip scrolls. */
  far: boolean
  /** True for the active tab and for the tab on which the strip last settled. Keys can't get into the others. */
  reachable: boolean
  /** False while only the tab's skeleton is there. */
  isBuilt: boolean
  onRefresh?: () => Promise<unknown>
  children: ReactNode
}

export function TabPane({ shown, far, reachable, isBuilt, onRefresh, children }: TabPaneProps) {
  const root = useRef<HTMLElement>(null)
  const hasKeyboard = useHasKeyboard()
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
      inert={hasKeyboard && !reachable}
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
 * The browser skips the layout of a tab that is far away, until a tap shows the tab. Reading the position of something
 * inside makes it do that work ahead of time.
 */
const layOut = (pane: HTMLElement) => pane.querySelector('[data-scroll-frame] *')?.getBoundingClientRect()
