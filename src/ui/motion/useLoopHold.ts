import { type RefObject, useEffect, useRef } from 'react'
import { runWhenIdle } from '@/core/time/idle'
import { scanLoopAnimations } from './endlessAnimations'

/**
 * While nobody looks at the element, marks the pieces in it that move without end; the style sheet pauses what is
 * marked. They are looked for in quiet moments, so that leaving a screen costs no search.
 */
export function useLoopHold(ref: RefObject<Element | null>, isSeen: boolean, attribute = 'data-page-loop-held') {
  const loops = useRef<LoopHolder>(undefined)

  useEffect(() => {
    if (!ref.current) return
    const holder = createLoopHolder(ref.current, attribute)
    loops.current = holder
    return holder.end
  }, [ref, attribute])

  useEffect(() => loops.current?.setHeld(!isSeen), [isSeen])
}

type LoopHolder = ReturnType<typeof createLoopHolder>

function createLoopHolder(root: Element, attribute: string) {
  const loops = new Set<Element>()
  let isHeld = false
  let cancelSearch = () => {}
  let frame = requestAnimationFrame(searchSoon)

  function forgetRemoved() {
    for (const element of loops) if (!root.contains(element)) loops.delete(element)
  }

  function mark() {
    forgetRemoved()
    for (const element of loops) element.toggleAttribute(attribute, isHeld)
  }

  function search() {
    // Only a root that gets hidden is marked. One that stays in view would keep every element that ever moved in it.
    forgetRemoved()
    for (const { target, isRunning } of scanLoopAnimations()) {
      if (isRunning && target !== root && root.contains(target)) loops.add(target)
    }
    if (isHeld) mark()
  }

  function searchSoon() {
    cancelSearch()
    cancelSearch = runWhenIdle(search, { quietMs: 700, maxWaitMs: 3000 })
  }

  root.addEventListener('animationstart', searchSoon)

  return {
    setHeld(held: boolean) {
      if (held === isHeld) return
      isHeld = held
      cancelAnimationFrame(frame)
      // Not in the frames in which the screen changes.
      frame = requestAnimationFrame(() => {
        frame = requestAnimationFrame(() => {
          mark()
          searchSoon()
        })
      })
    },
    end() {
      cancelAnimationFrame(frame)
      cancelSearch()
      root.removeEventListener('animationstart', searchSoon)
      for (const element of loops) element.removeAttribute(attribute)
    },
  }
}
