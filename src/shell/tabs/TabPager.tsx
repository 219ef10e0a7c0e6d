import { type ReactNode, Suspense, startTransition, useEffect, useLayoutEffect, useRef, useState } from 'react'
import type { TabId } from '@/core/nav/navEntry'
import { runWhenIdle } from '@/core/time/idle'
import { useLatestCallback } from '@/ui/activity/useLatestCallback'
import { useScreenActive } from '@/ui/env/screenActive'
import { useCanHover } from '@/ui/env/signals'
import { Frozen } from '../pages/Frozen'
import { TabPane } from './TabPane'
import { TabSkeleton } from './TabSkeleton'
import { isFarTab, nextTabToBuild, tabOrder } from './tabOrder'
import styles from './tabPager.module.css'
import { createTabStrip } from './tabStrip'

interface TabPagerProps {
  active: TabId
  /** The tab was set with the whole stack: the strip does not glide to it. */
  instant: boolean
  render: (tab: TabId) => ReactNode
  /** A swipe has come to rest on another tab. */
  onSettle: (tab: TabId) => void
  onRefresh: () => Promise<unknown>
}

/** The tabs side by side in a strip that a finger can move. */
export function TabPager({ active, instant, render, onSettle, onRefresh }: TabPagerProps) {
  const root = useRef<HTMLDivElement>(null)
  const strip = useRef<ReturnType<typeof createTabStrip>>(undefined)
  const isFirst = useRef(true)
  const canHover = useCanHover()
  const isPageActive = useScreenActive()
  const activeIndex = tabOrder.indexOf(active)
  const [settledIndex, setSettledIndex] = useState(activeIndex)
  const built = useBuiltTabs(active)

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
    // While its page comes in or is not seen, the strip is simply there.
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
          shown={tab === active}
          far={isFarTab(index, settledIndex, activeIndex)}
          reachable={tab === active || index === settledIndex}
          onRefresh={built.includes(tab) ? onRefresh : undefined}
        >
          {built.includes(tab) ? (
            <Suspense fallback={<TabSkeleton tab={tab} />}>
              <Frozen when={tab !== active}>{render(tab)}</Frozen>
            </Suspense>
          ) : (
            <TabSkeleton tab={tab} />
          )}
        </TabPane>
      ))}
    </div>
  )
}

/** The tab shown at once, the others one by one while the app is idle. */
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
