import { tourMarkKey } from './guideRecords'
import { useGuideStore } from './guideStore'

const isTourDone = ([key, { state }]: [string, { state: string }]) =>
  key.startsWith(tourMarkKey('')) && state === 'done'

export const useAnyTourDone = () => useGuideStore(({ marks }) => Object.entries(marks).some(isTourDone))
