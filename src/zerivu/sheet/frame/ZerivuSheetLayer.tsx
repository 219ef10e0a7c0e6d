import { useLayoutEffect, useRef, useState } from 'react'
import { useSheetTaps } from '@/ui/activity/strayTaps'
import { ScreenActiveContext } from '@/ui/env/screenActive'
import { useSheetCover } from '@/ui/sheet/useSheetCover'
import { SheetLayerContext, useSheetLayer } from '@/ui/sheet/useSheetLayer'
import { TutorLayerContext } from '../tutorPortalHost'
import { useDragClose } from './useDragClose'
import { useSheetFocus } from './useSheetFocus'
import { isShut, useSheetPhase } from './useSheetPhase'
import type { ZerivuSheetProps } from './ZerivuSheetHost'
import css from './zerivuSheet.module.css'

interface ZerivuSheetLayerProps extends ZerivuSheetProps {
  /** True if the tutor was opened before its code had come. The screen is dimmed already then, and needn't fade. */
  wasAwaited: boolean
}

const dragLimits = { elasticity: 0.7, distance: 140, speed: 700 }

/**
 * The tutor's sheet. It rises over the app or, when docked, slides in as a column beside it. Both are the same elements,
 * so that turning the phone or resizing the window keeps everything inside.
 */
export function ZerivuSheetLayer(props: ZerivuSheetLayerProps) {
  const { open, docked, onClose, wasAwaited, children } = props
  const layer = useSheetLayer(open, props.layer)
  useSheetTaps(open)
  const [element, setElement] = useState<HTMLElement | null>(null)
  const frame = useRef<HTMLDivElement>(null)
  const scrim = useRef<HTMLDivElement>(null)
  const sheet = useRef<HTMLElement>(null)
  useSheetFocus(sheet, open, docked)
  const phase = useSheetPhase(open, frame, scrim)
  const isClosed = isShut(phase)
  const isMoving = phase === 'opening' || phase === 'leaving'
  useSheetCover(!isClosed && !docked)
  useLayoutEffect(() => {
    if (wasAwaited) scrim.current?.getAnimations?.()[0]?.finish()
  }, [wasAwaited])
  const drag = useDragClose(frame, dragLimits, onClose, open && !docked)

  useLayoutEffect(() => {
    if (isClosed && frame.current) frame.current.style.translate = ''
  }, [isClosed])

  const mark = (isSet: boolean) => (isSet ? '' : undefined)
  return (
    <div
      ref={setElement}
      dir="rtl"
      className={css.layer}
      style={{ zIndex: layer }}
      data-docked={mark(docked)}
      data-parked={mark(isClosed)}
      data-skip={mark(phase === 'skipped')}
      data-paused={mark(isMoving)}
      data-leaving={mark(phase === 'leaving')}
    >
      <div ref={scrim} aria-hidden className={css.scrim} onClick={onClose} />
      <div ref={frame} className={css.frame}>
        <section
          ref={sheet}
          tabIndex={-1}
          aria-label="dazo"
          // Without `aria-modal`, a screen reader goes on reading the page under the sheet.
          {...(docked ? { role: 'complementary' } : { role: 'dialog', 'aria-modal': true })}
          className={css.sheet}
          onKeyDown={({ key, defaultPrevented, currentTarget, target }) => {
            // React also reports the keys of the tutor's dialogs, which stand outside the sheet and close by themselves.
            const isOwn = !defaultPrevented && currentTarget.contains(target as Node)
            if (key === 'Escape' && isOwn && !docked) onClose()
          }}
        >
          <div className={css.grab} onPointerDown={drag} />
          <TutorLayerContext value={docked ? null : element}>
            <SheetLayerContext value={layer}>
              <ScreenActiveContext value={open}>{children}</ScreenActiveContext>
            </SheetLayerContext>
          </TutorLayerContext>
        </section>
      </div>
    </div>
  )
}
