import { type FocusEvent, useEffect, useRef, useState } from 'react'

/** The box becomes smaller without the focus. If that happened at once, what the student is pressing would move away. */
const restDelayMs = 200

/**
 * Tells whether the student is at work in the box. That begins when the field gets the focus, and ends when the focus
 * leaves the whole box.
 */
export function useBoxFocus() {
  const [hasFocus, setHasFocus] = useState(false)
  const timer = useRef<ReturnType<typeof setTimeout>>(undefined)
  useEffect(() => () => clearTimeout(timer.current), [])

  const onFocus = ({ target }: FocusEvent) => {
    clearTimeout(timer.current)
    if (target instanceof HTMLTextAreaElement) setHasFocus(true)
  }
  const onBlur = ({ currentTarget, relatedTarget }: FocusEvent) => {
    if (currentTarget.contains(relatedTarget)) return
    clearTimeout(timer.current)
    timer.current = setTimeout(() => setHasFocus(false), restDelayMs)
  }
  /** Ends it at once, when nothing in the box is being pressed. */
  const rest = () => {
    clearTimeout(timer.current)
    setHasFocus(false)
  }
  return { hasFocus, focusEvents: { onFocus, onBlur }, rest }
}
