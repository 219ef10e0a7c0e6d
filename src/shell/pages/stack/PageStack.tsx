import { type CSSProperties, useEffect, useState } from 'react'
import { useLatestCallback } from '@/ui/activity/useLatestCallback'
import { useCanHover, useReducedMotion } from '@/ui/env/signals'
import { PageLayer } from './PageLayer'
import styles from './pageStack.module.css'
import { transitionAnimations } from './planPageTransition'
import { changeStack, endTransition, keysOf, type StackPage, type StackState, startStack } from './stackState'
import { useSwipeBack } from './useSwipeBack'

const durations = {
  '--page-slide-ms': '420ms',
  '--page-rise-in-ms': '420ms',
  '--page-rise-out-ms': '240ms',
} as CSSProperties

/** The longest time that an entry animation waits for the page's content to render. */
const fillLimitMs = 160
/** A transition is ended after this time even if its `animationend` event never fires. */
const endLimitMs = 1100

interface PageStackProps {
  pages: StackPage[]
  /** True when the whole stack was replaced at once, which is not animated. */
  instant: boolean
  onRefresh: () => Promise<unknown>
  onBack: () => void
}

export function PageStack({ pages, instant, onRefresh, onBack }: PageStackProps) {
  const signature = keysOf(pages).join('\n')
  const [state, setState] = useState(() => startStack(pages))
  const [filled, setFilled] = useState(0)
  const reducedMotion = useReducedMotion()
  const canHover = useCanHover()

  const top = pages.at(-1)
  const { transition } = state
  const canSwipe = !canHover && pages.length > 1 && top?.motion === 'slide' && !transition
  const { strip, swipedFrom } = useSwipeBack(canSwipe, signature, onBack)

  const shown = keysOf(state.pages).join('\n')
  if (shown !== signature) setState(changeStack(state, pages, !instant && !reducedMotion && swipedFrom !== shown))

  const id = transition?.id ?? 0
  const isPending = Boolean(transition?.isNew) && filled !== id
  const onFilled = useLatestCallback(() => {
    if (isPending) setFilled(id)
  })
  const end = useLatestCallback(() => setState(endTransition))
  useEffect(() => {
    if (!id) return
    const timers = [setTimeout(onFilled, fillLimitMs), setTimeout(end, endLimitMs)]
    return () => timers.forEach(clearTimeout)
  }, [id, onFilled, end])

  return (
    <main
      ref={strip}
      className={styles.stack}
      style={durations}
      data-swipable={canSwipe || undefined}
      data-pending={isPending || undefined}
    >
      {layersOf(state, pages).map(layer => (
        <PageLayer
          key={layer.page.key}
          {...layer}
          canSwipe={canSwipe}
          onRefresh={onRefresh}
          // The leaving page has its content already. If it answered, the new page would slide in empty.
          onFilled={layer.page.key === transition?.plan.enter ? onFilled : undefined}
          onAnimationEnd={() => {
            if (layer.endsTransition) end()
          }}
        />
      ))}
    </main>
  )
}

/** Returns the layer properties of every mounted page, in a stable order so that React never moves one in the DOM. */
function layersOf({ transition, kept, standing }: StackState, pages: StackPage[]) {
  const plan = transition?.plan
  const moves = plan && transitionAnimations(plan)
  const topKey = pages.at(-1)?.key
  const all = [...pages, ...(transition?.leaving ? [transition.leaving] : []), ...kept]
  return standing.flatMap(key => {
    const page = all.find(other => other.key === key)
    if (!page) return []
    const index = pages.indexOf(page)
    const isEntering = key === plan?.enter
    const isLeaving = key === plan?.leave
    // The stack's pages take the even z-indexes, which leaves the odd ones for a page that is leaving.
    const order = isLeaving && index < 0 ? 2 * pages.length + (moves?.top === 'enter' ? -1 : 1) : 2 * (index + 1)
    return {
      page,
      order,
      animation: (isEntering && moves?.enter) || (isLeaving && moves?.leave) || null,
      isVisible: isEntering || isLeaving || key === topKey,
      isWarm: !plan && index >= 0 && index === pages.length - 2,
      isActive: !plan && key === topKey,
      isLeaving: isLeaving && index < 0,
      endsTransition: moves !== undefined && key === plan?.[moves.top],
    }
  })
}
