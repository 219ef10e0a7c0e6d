import { builtInTours } from './builtInTours'
import { type GuideMarks, type GuideTour, tourMarkKey, tourNeed } from './guideRecords'
import { useGuideStore } from './guideStore'

export const useGuideTours = (): GuideTour[] => useGuideStore(({ tours }) => tours ?? builtInTours)

export const useGuideMark = (key: string | null) =>
  useGuideStore(({ marks }) => (key === null ? undefined : marks[key]))

/** Returns how many tours have steps that the student has not seen, or 0 until the first fetch has finished. */
export function useNewGuideCount() {
  const tours = useGuideTours()
  return useGuideStore(({ synced, marks }) => (synced ? countNewTours(tours, marks) : 0))
}

const countNewTours = (tours: GuideTour[], marks: GuideMarks) =>
  tours.filter(tour => tourNeed(tour, marks[tourMarkKey(tour.id)])).length
