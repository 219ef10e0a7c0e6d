import { createContext, useContext } from 'react'
import { useSheetTaps } from '@/ui/activity/strayTaps'
import { useSheetLayer } from '@/ui/sheet/useSheetLayer'

/** The element of the tutor's sheet, for whatever covers all of it. It is null outside the tutor and while it is docked. */
export const TutorLayerContext = createContext<HTMLElement | null>(null)

/**
 * Returns where a full-screen viewer of the tutor is mounted. A docked tutor is too narrow for one, so the viewer covers
 * the app instead.
 */
export function useTutorPortalHost(open: boolean): { host: HTMLElement; zIndex?: number } {
  const tutor = useContext(TutorLayerContext)
  const zIndex = useSheetLayer(open, 300)
  useSheetTaps(open)
  return tutor ? { host: tutor } : { host: document.getElementById('device-screen') ?? document.body, zIndex }
}
