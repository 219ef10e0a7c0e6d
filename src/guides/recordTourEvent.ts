import { trackEvent } from '@/core/telemetry/telemetry'
import { tourMarkKey } from './guideRecords'
import { markLearned, setGuideMark } from './guideStore'
import type { TourEvent } from './tour/tourEngine'

/** Records how far the student got in a tour. A tour that showed no step gets no mark, so it is offered again. */
export function recordTourEvent(event: TourEvent) {
  const { tour } = event
  if (event.type === 'start') trackEvent(`coach_start_${tour.id}`)
  if (event.type !== 'end' || event.shown === 0) return
  const { reason, reached, total } = event
  trackEvent(`coach_${reason === 'done' ? 'done' : 'skip'}_${tour.id}`)
  setGuideMark(tourMarkKey(tour.id), reason, { version: tour.version, reached, total })
  if (reason === 'done') markLearned('guide')
}
