import { Dialog } from '@base-ui/react/dialog'
import { type ReactNode, type RefObject, useEffect, useEffectEvent, useRef } from 'react'
import { registerDrawerHistory } from '@/core/history/drawerHistory'
import { IconButton } from '@/ui/controls/IconButton'
import { Icon } from '@/ui/icons/Icon'
import { AnimatePresence, m } from '@/ui/motion/m'
import { fade, fadeUp } from '@/ui/motion/presets'
import { useTutorPortalHost } from '../../sheet/tutorPortalHost'
import { CopyTableButton } from './CopyTableButton'
import css from './table.module.css'

interface TableViewerProps {
  open: boolean
  onClose: () => void
  /** Gets the focus back. */
  returnFocus: RefObject<HTMLElement | null>
  /** The rows. */
  children: ReactNode
}

/** Shows a table of an answer over the whole tutor, or over the app if the tutor is docked. */
export function TableViewer({ open, onClose, returnFocus, children }: TableViewerProps) {
  const { host, zIndex } = useTutorPortalHost(open)
  const closeButton = useRef<HTMLButtonElement>(null)
  const table = useRef<HTMLTableElement>(null)
  const close = useEffectEvent(onClose)
  useEffect(() => {
    if (open) return registerDrawerHistory(() => close())
  }, [open])

  return (
    <Dialog.Root open={open} onOpenChange={next => !next && onClose()} disablePointerDismissal>
      <AnimatePresence>
        {open && (
          <Dialog.Portal keepMounted container={host}>
            <Dialog.Popup
              dir="rtl"
              aria-label="جدول"
              className={css.viewer}
              style={{ zIndex }}
              initialFocus={closeButton}
              finalFocus={returnFocus}
              render={<m.div variants={fade} initial="hidden" animate="show" exit="exit" />}
            >
              <header className="flex items-center gap-2 px-3 pt-(--study-safe-area-top) pb-2">
                <IconButton ref={closeButton} label="بستن جدول" tone="plain" onClick={onClose}>
                  <Icon name="x" size={19} strokeWidth={2.2} />
                </IconButton>
                <h2 className="me-auto font-black text-[17px] text-ink">جدول</h2>
                <CopyTableButton table={table} />
              </header>
              <m.div variants={fadeUp} className={css.stage}>
                <table ref={table}>{children}</table>
              </m.div>
            </Dialog.Popup>
          </Dialog.Portal>
        )}
      </AnimatePresence>
    </Dialog.Root>
  )
}
