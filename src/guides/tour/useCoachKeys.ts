import { type RefObject, useEffect } from 'react'
import { useLatestCallback } from '@/ui/activity/useLatestCallback'

interface CoachKeys {
  onNext: () => void
  onBack: () => void
  onLeave: () => void
  /** What the student is to press on the page; the Tab key reaches it. */
  target: HTMLElement | null
}

const focusable = 'button:not(:disabled, [tabindex="-1"]), a[href], input, textarea, [tabindex="0"]'

/** The tour by keyboard. The page reads from right to left, so the left arrow goes on. */
export function useCoachKeys(
  root: RefObject<HTMLElement | null>,
  isActive: boolean,
  { onNext, onBack, onLeave, target }: CoachKeys,
) {
  const press = useLatestCallback((event: KeyboardEvent) => {
    if (event.key === 'Escape') {
      // A sheet that the tour has opened closes with it; any other stays.
      event.stopPropagation()
      onLeave()
    } else if (event.key === 'Tab') moveFocus(event)
    // In the light the page has the arrows.
    else if (target?.contains(event.target as Node)) return
    else if (event.key === 'ArrowLeft') onNext()
    else if (event.key === 'ArrowRight') onBack()
  })

  /** Keeps to the card and, where there is something to do, its target. */
  function moveFocus(event: KeyboardEvent) {
    const stops = [...(root.current?.querySelectorAll<HTMLElement>(focusable) ?? [])]
    if (!stops.length) return
    if (target) stops.push(...(target.matches(focusable) ? [target] : target.querySelectorAll<HTMLElement>(focusable)))
    const at = stops.indexOf(document.activeElement as HTMLElement)
    event.preventDefault()
    const next = event.shiftKey ? Math.max(at, 0) - 1 : at + 1
    stops.at(next % stops.length)?.focus()
  }

  useEffect(() => {
    if (!isActive) return
    // Before the sheets, which also listen.
    window.addEventListener('keydown', press, true)
    return () => window.removeEventListener('keydown', press, true)
  }, [isActive, press])
}
