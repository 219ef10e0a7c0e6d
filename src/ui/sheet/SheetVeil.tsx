import { useState } from 'react'
import { createPortal } from 'react-dom'
import { useOpeningTap, useSheetTaps } from '../activity/strayTaps'
import { Spinner } from '../indicators/Spinner'
import { mergeClassNames } from '../mergeClassNames'
import { useSheetFrame } from './SheetHost'
import css from './sheetVeil.module.css'

interface SheetVeilProps {
  /** True if the sheet's code has not loaded yet. Only the value at mount is used. */
  isNeeded: boolean
  layer: number
  onPress: () => void
}

/**
 * Dims the screen at once when a sheet is opened before its code has loaded, until the sheet's own scrim appears. If that
 * takes long, it says so.
 */
export function SheetVeil({ isNeeded, layer, onPress }: SheetVeilProps) {
  const [wasNeeded] = useState(isNeeded)
  const frame = useSheetFrame()
  const isOpeningTap = useOpeningTap()
  useSheetTaps(true)
  if (!wasNeeded || !frame) return null
  return createPortal(
    <button
      type="button"
      aria-label="بستن"
      className={css.veil}
      style={{ zIndex: layer }}
      // Who taps the button under it once more still wants the sheet.
      onClick={event => isOpeningTap(event) || onPress()}
    >
      <span className={mergeClassNames('text-white', css.wait)}>
        <Spinner size={28} />
      </span>
    </button>,
    frame,
  )
}
