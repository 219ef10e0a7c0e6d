import { builtInTours } from './builtInTours'
import { type GuideMarks, type GuideTour, tourMarkKey, tourNeed } from './guideRecords'
import { useGuideStore } from './guideStore'

export const useGuideTours = (): GuideTour[] => useGuideStore(({ tours }) => tours ?? builtInTours)

export const useGuideMark = (key: string | null) =>
  useGuideStore(({ marks }) => (key === null ? undefined : marks[key]))

/** How many tours have something that the student has not seen; 0 until that is known. */
export function useNewGuideCount() {
  const tours = useGuideTours()
  return useGuideStore(({ synced, marks }) => (synced ? countNewTours(tours, marks) : 0))
}

const countNewTours = (tours: GuideTour[], marks: GuideMarks) =>
  tours.filter(tour => tourNeed(tour, marks[tourMarkKey(tour.id)])).length
