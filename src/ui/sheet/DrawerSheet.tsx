import { Drawer } from '@base-ui/react/drawer'
import { type CSSProperties, Fragment, type UIEvent, useEffect, useLayoutEffect, useRef, useState } from 'react'
import { useIsNativeAndroid } from '@/core/android/platform'
import { useSheetTaps } from '../activity/strayTaps'
import { useLowEffects } from '../env/signals'
import { mergeClassNames } from '../mergeClassNames'
import css from './DrawerSheet.module.css'
import { KeptContent, useKeptSheet } from './KeptContent'
import { getKeyboardInset } from './keyboardInset'
import { useSheetFrame } from './SheetHost'
import type { StudyDrawerProps } from './StudyDrawer'
import { SheetCoverContext } from './screenCover'
import { SheetSettledContext } from './sheetSettled'
import { registerSwipeProperties } from './swipeProperties'
import { useFlickClose } from './useFlickClose'
import { useSheetCover } from './useSheetCover'
import { SheetLayerContext } from './useSheetLayer'

registerSwipeProperties()

interface DrawerSheetProps extends StudyDrawerProps {
  layer: number
  requestClose: () => void
}

/** The sheet counts as settled after this time even if Base UI never reports the end of its animation. */
const movementLimitMs = 1000

/** Sets `data-scrolled` on a scrolled area, so that the style sheet can fade out its top edge. */
function markScrolled({ target }: UIEvent) {
  const area = target as Element
  if (area.classList.contains('overflow-y-auto')) area.toggleAttribute('data-scrolled', area.scrollTop > 0)
}

/** Renders the sheet with Base UI's drawer. `StudyDrawer` mounts it when the sheet first opens. */
export function DrawerSheet({
  open,
  onOpenChange,
  onOpenChangeComplete,
  title,
  topOffset,
  maxHeight = '90%',
  layer,
  overlayBlur = 2,
  modal = true,
  virtualKeyboardAware = false,
  initialFocus,
  fullScreen = false,
  suppressBleed = false,
  stack = true,
  placeholder,
  coach,
  children,
  requestClose,
}: DrawerSheetProps) {
  const frame = useSheetFrame()
  const popup = useRef<HTMLDivElement>(null)
  useFlickClose(open, popup, requestClose)
  const isNativeAndroid = useIsNativeAndroid()
  const hasLowEffects = useLowEffects()
  const blur = isNativeAndroid || hasLowEffects ? 0 : overlayBlur

  // Base UI gets `open` only after the first render, so that a sheet that is mounted open also slides in.
  const [isDrawn, setIsDrawn] = useState(false)
  useLayoutEffect(() => setIsDrawn(frame !== null), [frame])

  useSheetTaps(open)

  const [movedTo, setMovedTo] = useState(false)
  const [isMoving, setIsMoving] = useState(false)
  if (movedTo !== open) {
    setMovedTo(open)
    setIsMoving(true)
  }
  useEffect(() => {
    if (!isMoving) return
    const timer = setTimeout(() => setIsMoving(false), movementLimitMs)
    return () => clearTimeout(timer)
  }, [isMoving, open])

  const isActive = open || isMoving
  const { isNested, isCovered, cover } = useSheetCover(modal && isActive)
  const isCacheable = topOffset !== undefined && !fullScreen && !initialFocus && !virtualKeyboardAware
  const isKept = useKeptSheet(isCacheable, isActive)
  const [keyboardInset] = useState(getKeyboardInset)

  if (!frame) return null

  const backdropFilter = blur > 0 && !isNested ? `blur(${blur}px)` : undefined
  const height = topOffset === undefined ? 'auto' : `calc(100% - ${topOffset}px)`
  const KeyboardRoom = virtualKeyboardAware ? Drawer.VirtualKeyboardProvider : Fragment
  return (
    <Drawer.Root
      open={open && isDrawn}
      onOpenChange={(next, details) => {
        if (next) onOpenChange(true)
        // A press on a toast doesn't count as a press outside the sheet.
        else if ((details.event.target as Element | null)?.closest?.('[data-toaster]')) details.cancel()
        else requestClose()
      }}
      onOpenChangeComplete={next => {
        setIsMoving(false)
        onOpenChangeComplete?.(next)
      }}
      modal={modal && 'trap-focus'}
      disablePointerDismissal={!modal}
    >
      <KeyboardRoom>
        <Drawer.Portal container={frame} keepMounted={isKept} data-slot="drawer-portal">
          {modal && (
            <Drawer.Backdrop
              forceRender
              data-slot="drawer-overlay"
              className={mergeClassNames(css.overlay, !isNested && css.scrim)}
              style={{
                zIndex: layer,
                // Base UI would let taps through as soon as the sheet begins to close.
                pointerEvents: 'auto',
                backdropFilter,
                WebkitBackdropFilter: backdropFilter,
              }}
            />
          )}
          <Drawer.Viewport
            data-slot="drawer-viewport"
            className={css.viewport}
            style={{ zIndex: layer + 1 }}
            hidden={!isActive}
          >
            <Drawer.Popup
              ref={popup}
              data-slot="drawer-popup"
              data-swipe-axis="y"
              data-keyboard-inset=""
              data-anim={isMoving ? 'sheet' : undefined}
              data-covered={isCovered ? '' : undefined}
              data-paused={isActive ? undefined : ''}
              data-coach={coach}
              initialFocus={initialFocus}
              dir="rtl"
              className={mergeClassNames(css.popup, !fullScreen && css.framed, stack && css.stacked)}
              style={
                {
                  height,
                  maxHeight: topOffset === undefined ? maxHeight : height,
                  '--bleed': suppressBleed ? '0px' : '3rem',
                  '--study-keyboard-inset': `${keyboardInset}px`,
                } as CSSProperties
              }
            >
              <div aria-hidden className={css.handle} data-slot="drawer-swipe-handle" />
              <Drawer.Content
                onScrollCapture={markScrolled}
                data-slot="drawer-content"
                className={mergeClassNames(css.content, !fullScreen && css.fade)}
              >
                {title && (
                  <Drawer.Title data-slot="drawer-title" className="sr-only">
                    {title}
                  </Drawer.Title>
                )}
                <SheetLayerContext value={layer}>
                  <SheetCoverContext value={cover}>
                    <SheetSettledContext value={open && !isMoving}>
                      {isCacheable
                        ? (isKept || isActive) && (
                            <KeptContent isActive={isActive} placeholder={placeholder}>
                              {children}
                            </KeptContent>
                          )
                        : children}
                    </SheetSettledContext>
                  </SheetCoverContext>
                </SheetLayerContext>
              </Drawer.Content>
            </Drawer.Popup>
          </Drawer.Viewport>
        </Drawer.Portal>
      </KeyboardRoom>
    </Drawer.Root>
  )
}
