import { useEffect, useRef } from 'react'

/**
 * Returns the ref of an element that takes the focus when its step changes and the pressed button is gone. The keyboard
 * would otherwise go on behind what has come in the button's place. The step is null while it isn't known yet.
 */
export function useStepFocus<E extends HTMLElement>(step: string | null) {
  const element = useRef<E>(null)
  const shown = useRef(step)
  useEffect(() => {
    const before = shown.current
    shown.current = step
    if (before === null || before === step) return
    if (document.activeElement === document.body) element.current?.focus({ preventScroll: true })
  }, [step])
  return element
}
