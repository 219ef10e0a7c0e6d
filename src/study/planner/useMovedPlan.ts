import { type MouseEvent, useLayoutEffect, useRef, useState } from 'react'
import { useStrayTap } from '@/ui/activity/strayTaps'
import { useStudyStore } from '../data/store/studyStore'

const placesIn = (plan: Element) =>
  new Map(Array.from(plan.querySelectorAll('button'), button => [button, button.getBoundingClientRect().top]))

/**
 * What another device or window has changed can move the plan just as the student taps in it. Keeps such a tap from what
 * has come under her finger.
 */
export function useMovedPlan() {
  const plan = useRef<HTMLDivElement>(null)
  const before = useRef(new Map<Element, number>())
  const [moved, setMoved] = useState<Element[]>([])
  const syncCount = useStudyStore(state => state.syncCount)
  const isStrayTap = useStrayTap(moved)

  useLayoutEffect(
    () =>
      useStudyStore.subscribe((state, last) => {
        // The screen still shows the plan as it was.
        if (state.syncCount !== last.syncCount) before.current = placesIn(plan.current!)
      }),
    [],
  )
  useLayoutEffect(() => {
    if (!before.current.size) return
    const places = [...placesIn(plan.current!)]
    const buttons = places.flatMap(([button, top]) => (before.current.get(button) === top ? [] : button))
    // The effect also runs when the plan is shown again, and by then these places say nothing.
    before.current.clear()
    if (buttons.length) setMoved(buttons)
  }, [syncCount])

  function onClickCapture(event: MouseEvent) {
    const button = (event.target as Element).closest('button')
    if (button && moved.includes(button) && isStrayTap(event, 'sudden')) event.stopPropagation()
  }
  return { ref: plan, onClickCapture }
}
