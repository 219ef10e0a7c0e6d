import type { TourStep } from '../guideRecords'
import type { ActiveTour } from './tourEngine'

/** Returns true for a step that advances when the student does something on the page. */
export const isDoStep = ({ advance }: TourStep) => advance !== undefined && advance !== 'next' && advance !== 'auto'

/**
 * Returns how long to wait for a step's target. The wait is short when the tour itself moved to the step, because the
 * student did nothing on the page that could make a missing target appear.
 */
export const searchMs = ({ waitMs = 2500 }: TourStep, via: ActiveTour['via']) =>
  via === 'nav' ? Math.min(waitMs, 200) : waitMs

/** Returns how long an automatic step is shown: its own `autoMs`, or else the time it takes to read. */
export function readingMs({ autoMs = 0, body }: TourStep) {
  if (autoMs > 0) return autoMs
  return Math.max(5000, Math.min(2500 + 320 * body.split(/\s+/).filter(Boolean).length, 12_000))
}
