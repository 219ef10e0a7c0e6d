import type { TourStep } from '../guideRecords'
import type { ActiveTour } from './tourEngine'

/** The student goes on by doing something on the page. */
export const isDoStep = ({ advance }: TourStep) => advance !== undefined && advance !== 'next' && advance !== 'auto'

/** How long a step's target is waited for. A press on the card never waits long for one that is elsewhere. */
export const searchMs = ({ waitMs = 2500 }: TourStep, via: ActiveTour['via']) =>
  via === 'nav' ? Math.min(waitMs, 200) : waitMs

/** How long a step stays that goes on by itself: as long as it takes to read. */
export function readingMs({ autoMs = 0, body }: TourStep) {
  if (autoMs > 0) return autoMs
  return Math.max(5000, Math.min(2500 + 320 * body.split(/\s+/).filter(Boolean).length, 12_000))
}
