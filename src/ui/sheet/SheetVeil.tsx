import { useState } from 'react'
import { createPortal } from 'react-dom'
import { useSheetFrame } from './SheetHost'
import css from './sheetVeil.module.css'

interface SheetVeilProps {
  /** The kit is not there as the sheet is opened. */
  isNeeded: boolean
  layer: number
  onPress: () => void
}

/** Answers the press that opened a sheet whose kit is still on its way, then gives way to the sheet's own scrim. */
export function SheetVeil({ isNeeded, layer, onPress }: SheetVeilProps) {
  const [wasNeeded] = useState(isNeeded)
  const frame = useSheetFrame()
  if (!wasNeeded || !frame) return null
  return createPortal(
    <button type="button" aria-label="بستن" className={css.veil} style={{ zIndex: layer }} onClick={onPress} />,
    frame,
  )
}
