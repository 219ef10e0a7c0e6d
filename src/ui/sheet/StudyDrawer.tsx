import { type ReactNode, type RefObject, useEffect, useEffectEvent, useRef, useState } from 'react'
import { latePart } from '@/core/launch/latePart'
import { SheetVeil } from './SheetVeil'
import { useSheetClosing } from './useSheetClosing'

export interface StudyDrawerProps {
  open: boolean
  /** Asked to change `open`; the owner sets it, or leaves it and so refuses. */
  onOpenChange: (open: boolean) => void
  /** The opening or closing movement has finished. */
  onOpenChangeComplete?: (open: boolean) => void
  /** The sheet's name for screen readers. */
  title?: string
  /** The sheet reaches up to so many px below the frame's top, and its content stays alive for a while when closed. */
  topOffset?: number
  /** Greatest height of a sheet as high as its content. */
  maxHeight?: string
  /** Stacking level. */
  layer?: number
  /** Blur behind the sheet, in px. */
  overlayBlur?: number
  modal?: boolean
  /** Keeps the focused field above the on-screen keyboard. */
  virtualKeyboardAware?: boolean
  initialFocus?: RefObject<HTMLElement | null>
  fullScreen?: boolean
  /** No strip of the sheet's colour below it. */
  suppressBleed?: boolean
  /** Steps back when another sheet opens over it. */
  stack?: boolean
  /** Stands in for the content of a sheet with `topOffset` while it begins to rise. */
  placeholder?: ReactNode
  /** Id of the tour target that the sheet is; a tour that leaves it closes the sheet. */
  coach?: string
  children?: ReactNode
}

/** The kit that draws sheets is heavy, and nobody opens one before the first screen is there. */
export const sheetKit = latePart(() => import('./DrawerSheet'))

export function StudyDrawer(props: StudyDrawerProps) {
  const { open, onOpenChange, onOpenChangeComplete, coach, modal = true, layer = 90 } = props
  const requestClose = useSheetClosing(open, onOpenChange, coach)
  const kit = sheetKit.usePart()
  const [isDrawn, setIsDrawn] = useState(false)
  if (open && kit && !isDrawn) setIsDrawn(true)

  const wasAsked = useRef(false)
  const giveUp = useEffectEvent(() => {
    // Closed before the kit came: nothing had to move.
    if (wasAsked.current && !isDrawn) onOpenChangeComplete?.(false)
  })
  useEffect(() => {
    if (open) sheetKit.load()
    else giveUp()
    wasAsked.current = open
  }, [open])

  return (
    <>
      {open && modal && <SheetVeil isNeeded={!kit} layer={layer} onPress={requestClose} />}
      {kit && isDrawn && <kit.DrawerSheet {...props} requestClose={requestClose} />}
    </>
  )
}
