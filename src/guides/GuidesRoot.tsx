import { useEffect } from 'react'
import { apiBaseUrl } from '@/core/api/apiBase'
import { startGuideMirror } from './guideMirror'
import { recordTourEvent } from './recordTourEvent'
import { overlayKit } from './tour/overlayKit'
import { onTourEvent, useActiveTour } from './tour/tourEngine'

/** Shows the running tour and records it. It is mounted once, on the root screen. */
export function GuidesRoot() {
  useEffect(startGuideMirror, [])
  useEffect(() => onTourEvent(recordTourEvent), [])
  const kit = overlayKit.usePart(useActiveTour() !== null)
  return kit && <kit.CoachOverlay resolveAudio={resolveCoachAudio} />
}

export const resolveCoachAudio = (src: string) => (/^https?:/.test(src) ? src : apiBaseUrl + src)
