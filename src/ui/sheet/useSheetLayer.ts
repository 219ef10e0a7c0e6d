import { createContext, useContext, useLayoutEffect, useState } from 'react'

/** The z-index of the enclosing sheet. It is null outside sheets. */
export const SheetLayerContext = createContext<number | null>(null)

/** An entry for each open sheet. */
const openSheets = new Set<{ layer: number }>()

const gap = 10

/**
 * Returns the z-index of a sheet: `least`, or more if that would put it under the sheet that opened it. The app-wide
 * sheets are mounted outside of whatever opens them, so they open above all that is open at that moment.
 */
export function useSheetLayer(open: boolean, least: number) {
  const around = useContext(SheetLayerContext)
  const [beneath, setBeneath] = useState(0)
  const layer = Math.max(least, (around ?? beneath) + gap)

  // This has to run before the sheet itself is among the open ones.
  useLayoutEffect(() => {
    if (open) setBeneath(Math.max(0, ...[...openSheets].map(sheet => sheet.layer)))
  }, [open])
  useLayoutEffect(() => {
    if (!open) return
    const sheet = { layer }
    openSheets.add(sheet)
    return () => void openSheets.delete(sheet)
  }, [open, layer])

  return layer
}
