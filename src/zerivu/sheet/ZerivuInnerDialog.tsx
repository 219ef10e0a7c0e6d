/*
 * Shows a modal panel inside the tutor's sheet, with a heading, free content and an optional
 * footer. The parent owns `open`: the scrim, the heading's button, a pull on the handle, the
 * drawer history and the dialog itself only call `onClose`, and nothing closes until `open` turns
 * false. The panel is drawn into a host element beside the dialog's root, so it stays within the
 * sheet's own elements.
 */
import { Dialog } from '@base-ui/react/dialog'
import { type ReactNode, useEffect, useEffectEvent, useRef, useState } from 'react'
import { registerDrawerHistory } from '@/core/history/drawerHistory'
import { useSheetTaps } from '@/ui/activity/strayTaps'
import { useReducedMotion } from '@/ui/env/signals'
import { AnimatePresence, m } from '@/ui/motion/m'
import { fade, slideUpSheet } from '@/ui/motion/presets'
import { SheetHeader } from '@/ui/surfaces/SheetHeader'
import { useDragClose } from './frame/useDragClose'
import css from './innerDialog.module.css'
import { PanelFooter } from './ZerivuPanelSheet'

interface ZerivuInnerDialogProps {
  open: boolean
  onClose: () => void
  title: string
  description?: string
  /** The dialog's name for screen readers, if it isn't the title. */
  label?: string
  children: ReactNode
  footer: ReactNode
}

/**
 * A pull of 100 px moves the panel by 60 px and closes it on release, because 100 is more than 90.
 * A shorter pull closes only if its last movement was faster than 600 px per second.
 */
const dragLimits = { elasticity: 0.6, distance: 90, speed: 600 }

/** A dialog inside the tutor's sheet. It covers the conversation, but neither the header nor the app. */
export function ZerivuInnerDialog(props: ZerivuInnerDialogProps) {
  const { open, onClose, title, description, label = title, children, footer } = props
  // State and not a ref, because the portal needs another render once the host element exists.
  const [host, setHost] = useState<HTMLElement | null>(null)
  const panel = useRef<HTMLDivElement>(null)
  const drag = useDragClose(panel, dragLimits, onClose)
  const rise = useReducedMotion() ? fade : slideUpSheet
  useSheetTaps(open)
  // Lets the effect below depend on `open` alone, so a new `onClose` doesn't register the history
  // again.
  const close = useEffectEvent(onClose)
  useEffect(() => {
    if (open) return registerDrawerHistory(() => close())
  }, [open])

  // `keepMounted` leaves the removal to `AnimatePresence`, which lets the exit animations finish
  // after `open` has turned false.
  return (
    <>
      <div ref={setHost} className={css.host} />
      {/* A press outside doesn't close it, because beside a docked tutor the app stays usable. */}
      <Dialog.Root open={open} onOpenChange={next => !next && onClose()} modal="trap-focus" disablePointerDismissal>
        <AnimatePresence>
          {open && (
            <Dialog.Portal keepMounted container={host}>
              <m.div
                aria-hidden
                className={css.scrim}
                initial={{ opacity: 0 }}
                animate={{ opacity: 1, transition: { duration: 0.25 } }}
                exit={{ opacity: 0, transition: { duration: 0.22 } }}
                onClick={onClose}
              />
              <Dialog.Popup
                ref={panel}
                aria-label={label}
                className={css.panel}
                render={<m.div variants={rise} initial="hidden" animate="show" exit="exit" />}
              >
                <div className={css.grab} onPointerDown={drag} />
                <SheetHeader title={title} subtitle={description} onClose={onClose} />
                {children}
                {footer && <PanelFooter>{footer}</PanelFooter>}
              </Dialog.Popup>
            </Dialog.Portal>
          )}
        </AnimatePresence>
      </Dialog.Root>
    </>
  )
}
