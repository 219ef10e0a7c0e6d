import { createContext, useContext } from 'react'

/** The element of the tutor's sheet, for whatever covers all of it. Null outside the tutor. */
export const TutorLayerContext = createContext<HTMLElement | null>(null)

export const useTutorLayer = () => useContext(TutorLayerContext)

/**
 * Returns where a full-screen viewer of the tutor is mounted. A docked tutor is too narrow for one, so the viewer covers
 * the app instead.
 */
export function tutorPortalHost(layer: HTMLElement | null): { host: HTMLElement; zIndex?: number } {
  if (layer && layer.dataset.docked === undefined) return { host: layer }
  const host = document.getElementById('device-screen') ?? document.body
  return layer ? { host, zIndex: 300 } : { host }
}
