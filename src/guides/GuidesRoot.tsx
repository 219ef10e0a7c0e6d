import { useEffect } from 'react'
import { apiBaseUrl } from '@/core/api/apiBase'
import { startGuideMirror } from './guideMirror'
import { recordTourEvent } from './recordTourEvent'
import { overlayKit } from './tour/overlayKit'
import { endTour, onTourEvent, useTourRunning } from './tour/tourEngine'

/** Shows the running tour and records it. It is mounted once, on the root screen. */
export function GuidesRoot() {
  useEffect(startGuideMirror, [])
  useEffect(() => onTourEvent(recordTourEvent), [])
  const isRunning = useTourRunning()
  const kit = overlayKit.usePart(isRunning)
  const trouble = overlayKit.useTrouble()
  useEffect(() => {
    // A tour that can't be drawn must not run unseen: it would hold back the news, and show up on another screen.
    if (isRunning && trouble) endTour('skipped')
  }, [isRunning, trouble])
  return kit && <kit.CoachOverlay resolveAudio={resolveCoachAudio} />
}

const resolveCoachAudio = (src: string) => (/^https?:/.test(src) ? src : apiBaseUrl + src)
