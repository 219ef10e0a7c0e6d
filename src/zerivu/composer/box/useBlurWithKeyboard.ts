import { type RefObject, useEffect, useEffectEvent } from 'react'
import { onKeyboardDismissed } from '@/ui/sheet/keyboardInset'

/** A smaller difference comes from the browser's own bars. */
const leastKeyboardHeight = 120

/**
 * Takes the focus from the field when the on-screen keyboard closes, which by itself leaves the caret blinking, and then
 * calls `onBlurred`.
 */
export function useBlurWithKeyboard(field: RefObject<HTMLElement | null>, onBlurred: () => void) {
  const tellBlurred = useEffectEvent(onBlurred)
  useEffect(() => {
    const blur = () => {
      if (!field.current || document.activeElement !== field.current) return
      field.current.blur()
      tellBlurred()
    }
    const unsubscribe = onKeyboardDismissed(blur)
    const viewport = window.visualViewport
    let wasOpen = false
    const follow = () => {
      const isOpen = window.innerHeight - viewport!.height > leastKeyboardHeight
      if (wasOpen && !isOpen) blur()
      wasOpen = isOpen
    }
    viewport?.addEventListener('resize', follow)
    return () => {
      viewport?.removeEventListener('resize', follow)
      unsubscribe()
    }
  }, [field])
}
