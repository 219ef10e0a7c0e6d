import { type ReactNode, startTransition, useEffect, useLayoutEffect, useRef, useState } from 'react'
import { ErrorBoundary } from '@/core/launch/ErrorBoundary'
import type { TabId } from '@/core/nav/navEntry'
import { runWhenIdle } from '@/core/time/idle'
import { useLatestCallback } from '@/ui/activity/useLatestCallback'
import { useScreenActive } from '@/ui/env/screenActive'
import { useCanHover } from '@/ui/env/signals'
import { useFrameLater } from '@/ui/motion/useFrameLater'
import { Frozen } from '../pages/stack/Frozen'
import { TabFailure } from '../pages/TabFailure'
import { TabPane } from './TabPane'
import { TabSkeleton } from './TabSkeleton'
import { nextTabToBuild, tabOrder } from './tabOrder'
import styles from './tabPager.module.css'
import { createTabStrip } from './tabStrip'

interface TabPagerProps {
  active: TabId
  /** True when the whole stack was replaced at once. The strip then jumps to the tab without animation. */
  instant: boolean
  render: (tab: TabId) => ReactNode
  /** Called when a swipe has settled on another tab. */
  onSettle: (tab: TabId) => void
  onRefresh: () => Promise<unknown>
}

/** Lays out the tabs side by side in a strip that the student can swipe. */
export function TabPager({ active, instant, render, onSettle, onRefresh }: TabPagerProps) {
  const root = useRef<HTMLDivElement>(null)
  const strip = useRef<ReturnType<typeof createTabStrip>>(undefined)
  const isFirst = useRef(true)
  const canHover = useCanHover()
  const isPageActive = useScreenActive()
  const activeIndex = tabOrder.indexOf(active)
  const [settledIndex, setSettledIndex] = useState(activeIndex)
  const built = useBuiltTabs(active)
  // The bar of tabs and the strip answer a tap first. Then the screens stop and wake.
  const awake = useFrameLater(active, isPageActive && !instant)

  const rest = useLatestCallback((index: number) => {
    if (!isPageActive) return
    setSettledIndex(index)
    if (index !== activeIndex) onSettle(tabOrder[index]!)
  })

  useLayoutEffect(() => {
    const created = createTabStrip(root.current!, tabOrder.length, rest)
    strip.current = created
    isFirst.current = true
    return created.end
  }, [rest])

  useLayoutEffect(() => {
    // The strip jumps instead of scrolling smoothly while its page is animating, hidden or covered.
    const isStill =
      instant || isFirst.current || root.current!.closest('[data-anim], [data-hidden], [data-warm]') !== null
    isFirst.current = false
    strip.current!.show(activeIndex, !isStill)
    if (isStill) setSettledIndex(activeIndex)
  }, [activeIndex, instant])

  return (
    <div ref={root} className={styles.strip} data-fixed={canHover || undefined}>
      {tabOrder.map((tab, index) => (
        <TabPane
          key={tab}
          shown={tab === awake}
          reachable={tab === active || index === settledIndex}
          onRefresh={built.includes(tab) ? onRefresh : undefined}
        >
          {built.includes(tab) ? (
            <ErrorBoundary place={`tab_${tab}`} fallback={retry => <TabFailure trouble="broken" onRetry={retry} />}>
              <Frozen when={tab !== awake || awake !== active}>{render(tab)}</Frozen>
            </ErrorBoundary>
          ) : (
            <TabSkeleton tab={tab} />
          )}
        </TabPane>
      ))}
    </div>
  )
}

/** Returns the tabs to mount. The active tab is mounted at once, and the others one by one while the app is idle. */
function useBuiltTabs(active: TabId) {
  const [built, setBuilt] = useState<readonly TabId[]>([active])
  useEffect(() => {
    const build = (tab: TabId) => startTransition(() => setBuilt([...built, tab]))
    if (!built.includes(active)) return build(active)
    const next = nextTabToBuild(built, active)
    return next && runWhenIdle(() => build(next), { quietMs: 2500, maxWaitMs: 4000 })
  }, [built, active])
  return built
}
