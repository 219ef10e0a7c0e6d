import { type RefObject, useEffect, useRef } from 'react'
import { useLatestCallback } from '@/ui/activity/useLatestCallback'

interface Placement {
  /** Where the caret goes. Without it, it goes to the end. */
  caret?: number
  /** A sheet over the composer has to be gone before the field can have the focus. */
  delayMs?: number
}

/** Returns a function that writes into the composer and gives its field the focus, so that the student can go on. */
export function useFieldWriter(field: RefObject<HTMLTextAreaElement | null>, setText: (text: string) => void) {
  const timer = useRef<ReturnType<typeof setTimeout>>(undefined)
  useEffect(() => () => clearTimeout(timer.current), [])
  return useLatestCallback((text: string, { caret, delayMs = 0 }: Placement = {}) => {
    setText(text)
    clearTimeout(timer.current)
    timer.current = setTimeout(() => {
      if (!field.current) return
      const place = caret ?? field.current.value.length
      field.current.focus({ preventScroll: true })
      field.current.setSelectionRange(place, place)
    }, delayMs)
  })
}
