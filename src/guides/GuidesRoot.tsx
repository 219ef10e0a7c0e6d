import { type ComponentType, useEffect, useState } from 'react'
import { apiBaseUrl } from '@/core/api/apiBase'
import { startGuideMirror } from './guideMirror'
import { recordTourEvent } from './recordTourEvent'
import type { CoachOverlay } from './tour/CoachOverlay'
import { endTour, onTourEvent, useActiveTour } from './tour/tourEngine'

/** Stands on the root screen and shows its tours. */
export function GuidesRoot() {
  useEffect(startGuideMirror, [])
  useEffect(() => onTourEvent(recordTourEvent), [])
  const Overlay = useOverlay(useActiveTour() !== null)
  return Overlay && <Overlay resolveAudio={resolveCoachAudio} />
}

/** Most visits see no tour, so the overlay comes with the first. */
function useOverlay(isWanted: boolean) {
  const [overlay, setOverlay] = useState<{ Overlay: ComponentType<Parameters<typeof CoachOverlay>[0]> }>()
  useEffect(() => {
    if (!isWanted || overlay) return
    import('./tour/CoachOverlay').then(
      ({ CoachOverlay }) => setOverlay({ Overlay: CoachOverlay }),
      () => endTour('skipped'),
    )
  }, [isWanted, overlay])
  return overlay?.Overlay
}

export const resolveCoachAudio = (src: string) => (/^https?:/.test(src) ? src : apiBaseUrl + src)
