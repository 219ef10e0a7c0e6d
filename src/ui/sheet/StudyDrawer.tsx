import { type ReactNode, type RefObject, useEffect, useEffectEvent, useRef, useState } from 'react'
import { latePart } from '@/core/launch/latePart'
import { SheetVeil } from './SheetVeil'
import { useSheetClosing } from './useSheetClosing'
import { useSheetLayer } from './useSheetLayer'

export interface StudyDrawerProps {
  open: boolean
  /** Called to request a change of `open`. The owner can refuse by leaving `open` as it is. */
  onOpenChange: (open: boolean) => void
  /** Called when the opening or closing animation has finished. */
  onOpenChangeComplete?: (open: boolean) => void
  /** The sheet's name for screen readers. */
  title?: string
  /** Fixes the sheet's top this many px below the frame's top. Its content may then stay mounted when it is closed. */
  topOffset?: number
  /** The maximum height of a sheet without `topOffset`, which is otherwise as tall as its content. */
  maxHeight?: string
  /** The lowest z-index for the sheet. It gets a higher one where it would otherwise open under another sheet. */
  layer?: number
  /** Blur behind the sheet, in px. */
  overlayBlur?: number
  modal?: boolean
  /** Keeps the focused field above the on-screen keyboard. */
  virtualKeyboardAware?: boolean
  initialFocus?: RefObject<HTMLElement | null>
  fullScreen?: boolean
  /** Leaves out the strip of background colour that extends below the sheet. */
  suppressBleed?: boolean
  /** Makes the sheet recede when another sheet opens over it. */
  stack?: boolean
  /** Shown in place of the content for the first frames while a sheet with `topOffset` opens. */
  placeholder?: ReactNode
  /** The sheet's id as a tour target. The sheet closes when a tour moves on to a target outside it. */
  coach?: string
  children?: ReactNode
}

/** Base UI's drawer is large and no sheet opens before the first screen is shown, so it is loaded afterwards. */
const sheetKit = latePart(() => import('./DrawerSheet'), 'start')

export function StudyDrawer(props: StudyDrawerProps) {
  const { open, onOpenChange, onOpenChangeComplete, coach, modal = true } = props
  const layer = useSheetLayer(open, props.layer ?? 90)
  const requestClose = useSheetClosing(open, onOpenChange, coach)
  const kit = sheetKit.usePart(open)
  const [isDrawn, setIsDrawn] = useState(false)
  if (open && kit && !isDrawn) setIsDrawn(true)

  const wasAsked = useRef(false)
  const giveUp = useEffectEvent(() => {
    // The sheet was closed before its code had loaded, so no animation will report that closing is complete.
    if (wasAsked.current && !isDrawn) onOpenChangeComplete?.(false)
  })
  useEffect(() => {
    if (!open) giveUp()
    wasAsked.current = open
  }, [open])

  return (
    <>
      {open && modal && <SheetVeil isNeeded={!kit} layer={layer} onPress={requestClose} />}
      {kit && isDrawn && <kit.DrawerSheet {...props} layer={layer} requestClose={requestClose} />}
    </>
  )
}
