import type { ReactNode } from 'react'
import { ScreenActiveContext, useScreenActive } from '@/ui/env/screenActive'
import { useHasKeyboard } from '@/ui/env/signals'
import { AriaHidden } from '../pages/stack/AriaHidden'
import { PageScroller } from '../pages/stack/PageScroller'
import styles from './tabPager.module.css'

interface TabPaneProps {
  shown: boolean
  /** True for the active tab and for the tab on which the strip last settled. Keys can't get into the others. */
  reachable: boolean
  onRefresh?: () => Promise<unknown>
  children: ReactNode
}

export function TabPane({ shown, reachable, onRefresh, children }: TabPaneProps) {
  const hasKeyboard = useHasKeyboard()
  const isActive = useScreenActive() && shown
  return (
    <section className={styles.pane} data-paused={!shown || undefined} inert={hasKeyboard && !reachable}>
      <AriaHidden when={!shown}>
        <ScreenActiveContext value={isActive}>
          <PageScroller padTop onRefresh={isActive ? onRefresh : undefined}>
            {children}
          </PageScroller>
        </ScreenActiveContext>
      </AriaHidden>
    </section>
  )
}
