import { type RefObject, useEffect } from 'react'
import { registerKeyboardSurface } from '@/ui/sheet/keyboardInset'
import { createKeyboardFollow } from './keyboardFollow'

/** Lets the composer's dock follow Android's keyboard, with the conversation beside it. */
export function useKeyboardFollow(dock: RefObject<HTMLElement | null>) {
  useEffect(() => {
    const follow = createKeyboardFollow(() => {
      const log = dock.current?.parentElement?.querySelector<HTMLElement>('[role="log"]')
      const content = log?.firstElementChild
      return dock.current && log && content instanceof HTMLElement ? { dock: dock.current, log, content } : null
    })
    const release = registerKeyboardSurface(follow.surface)
    const sizes = new ResizeObserver(follow.resize)
    if (dock.current) sizes.observe(dock.current)
    return () => {
      sizes.disconnect()
      follow.end()
      release()
    }
  }, [dock])
}
