import { type ComponentType, useEffect, useState } from 'react'
import { apiBaseUrl } from '@/core/api/apiBase'
import { onRoundStudied } from '@/study/data/timer/studiedRounds'
import { registerTours } from '@/ui/sheet/tourLink'
import { startGuideMirror } from './guideMirror'
import { markLearned } from './guideStore'
import { recordTourEvent } from './recordTourEvent'
import type { CoachOverlay } from './tour/CoachOverlay'
import { endTour, getActiveTour, onTourEvent, useActiveTour } from './tour/tourEngine'

registerTours({
  activeTarget: () => {
    const run = getActiveTour()
    return run?.steps[run.index]?.target ?? null
  },
  onStep: listener =>
    onTourEvent(event => {
      if (event.type === 'step') listener(event.step.target ?? null)
      if (event.type === 'end') listener(null)
    }),
})

/** Stands on the root screen and shows its tours. */
export function GuidesRoot() {
  useEffect(startGuideMirror, [])
  useEffect(() => onTourEvent(recordTourEvent), [])
  useEffect(() => onRoundStudied(() => markLearned('focus')), [])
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
