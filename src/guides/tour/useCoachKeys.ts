import { type RefObject, useEffect } from 'react'
import { useLatestCallback } from '@/ui/activity/useLatestCallback'

interface CoachKeys {
  onNext: () => void
  onBack: () => void
  onLeave: () => void
  /** The element that the student has to press on the page. It is included in the Tab order. */
  target: HTMLElement | null
}

const focusable = 'button:not(:disabled, [tabindex="-1"]), a[href], input, textarea, [tabindex="0"]'

/** Handles the tour's keyboard controls. The page reads from right to left, so the left arrow goes forward. */
export function useCoachKeys(
  root: RefObject<HTMLElement | null>,
  isActive: boolean,
  { onNext, onBack, onLeave, target }: CoachKeys,
) {
  const press = useLatestCallback((event: KeyboardEvent) => {
    if (event.key === 'Escape') {
      // Escape only ends the tour. It must not reach an open sheet, which would close too.
      event.stopPropagation()
      onLeave()
    } else if (event.key === 'Tab') moveFocus(event)
    // Arrow keys pressed inside the target are left to the page.
    else if (target?.contains(event.target as Node)) return
    else if (event.key === 'ArrowLeft') onNext()
    else if (event.key === 'ArrowRight') onBack()
  })

  /** Traps the focus in the card and, on a step that needs an action, in its target. */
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
    // The capture phase runs this handler before those of the sheets.
    window.addEventListener('keydown', press, true)
    return () => window.removeEventListener('keydown', press, true)
  }, [isActive, press])
}
