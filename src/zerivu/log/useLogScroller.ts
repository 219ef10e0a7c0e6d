import { useLayoutEffect, useRef } from 'react'
import { createLogScroller } from './logScroller'

/** Returns refs for the log's elements, and the two ways in which it scrolls by itself. */
export function useLogScroller() {
  const view = useRef<HTMLDivElement>(null)
  const content = useRef<HTMLDivElement>(null)
  const spacer = useRef<HTMLDivElement>(null)
  const scroller = useRef<ReturnType<typeof createLogScroller>>(null)

  useLayoutEffect(() => {
    scroller.current = createLogScroller({ view: view.current!, content: content.current!, spacer: spacer.current! })
    return () => {
      scroller.current?.release()
      scroller.current = null
    }
  }, [])

  return {
    view,
    content,
    spacer,
    toQuestion: (id: string) => scroller.current?.toElement(id),
    toEnd: () => scroller.current?.toEnd(),
  }
}
