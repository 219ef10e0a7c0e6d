import { Dialog } from '@base-ui/react/dialog'
import { type RefObject, useEffect, useEffectEvent, useRef } from 'react'
import { registerDrawerHistory } from '@/core/history/drawerHistory'
import { AnimatePresence, m } from '@/ui/motion/m'
import { useTutorPortalHost } from '../../sheet/tutorPortalHost'
import { figureCaptionText } from '../figureTexts'
import { FigureViewer, type FigureViewerProps } from './FigureViewer'

interface FigureViewerPortalProps extends Omit<FigureViewerProps, 'index' | 'closeButton'> {
  /** Null while the viewer is closed. */
  index: number | null
  /** Gets the focus back. */
  returnFocus: RefObject<HTMLElement | null>
}

/** Opens the viewer over the whole tutor, or over the app if the tutor is docked. Back closes it first. */
export function FigureViewerPortal({ index, returnFocus, ...viewer }: FigureViewerPortalProps) {
  const closeButton = useRef<HTMLButtonElement>(null)
  const figure = index === null ? undefined : viewer.figures[index]
  const isOpen = figure !== undefined
  const { host, zIndex } = useTutorPortalHost(isOpen)
  const close = useEffectEvent(viewer.onClose)
  useEffect(() => {
    if (isOpen) return registerDrawerHistory(() => close())
  }, [isOpen])

  return (
    <Dialog.Root
      open={isOpen}
      onOpenChange={(open, { event }) => !open && !event.defaultPrevented && viewer.onClose()}
      disablePointerDismissal
    >
      <AnimatePresence>
        {figure && (
          <Dialog.Portal keepMounted container={host}>
            <Dialog.Popup
              dir="rtl"
              aria-label={figureCaptionText(figure.caption)}
              className="absolute inset-0 z-40 flex flex-col overflow-clip text-ink data-closed:pointer-events-none"
              style={{ zIndex }}
              initialFocus={closeButton}
              finalFocus={returnFocus}
              render={<m.div initial="hidden" animate="show" exit="exit" />}
            >
              <FigureViewer {...viewer} index={index!} closeButton={closeButton} />
            </Dialog.Popup>
          </Dialog.Portal>
        )}
      </AnimatePresence>
    </Dialog.Root>
  )
}
