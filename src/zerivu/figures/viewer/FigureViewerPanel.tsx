import { AnimatePresence, m } from '@/ui/motion/m'
import { fade, slideUpSheet } from '@/ui/motion/presets'
import type { FigureMode } from '../../chat/questionContext'
import { FigureAskActions } from '../FigureAskActions'
import type { FigureRef } from '../figureRecords'
import { FigureViewerDetails } from './FigureViewerDetails'

interface FigureViewerPanelProps {
  figure: FigureRef
  reduceMotion: boolean
  askDisabled: boolean
  onAsk: (figure: FigureRef, mode: FigureMode) => void
  onOpenInBook?: (figure: FigureRef) => void
}

export function FigureViewerPanel(props: FigureViewerPanelProps) {
  const { figure, reduceMotion, askDisabled, onAsk, onOpenInBook } = props
  const crossFade = { duration: 0.15 }
  return (
    <m.section
      aria-label="دربارهٔ این شکل"
      variants={reduceMotion ? fade : slideUpSheet}
      className="relative flex max-h-1/2 shrink-0 flex-col rounded-t-vm-xl bg-surf"
    >
      <div className="no-scrollbar min-h-0 overflow-y-auto overscroll-contain px-4 pt-4 pb-3">
        <AnimatePresence mode="wait" initial={false}>
          <m.div
            key={figure.id}
            className="mx-auto max-w-160"
            initial={{ opacity: 0 }}
            animate={{ opacity: 1, transition: crossFade }}
            exit={{ opacity: 0, transition: crossFade }}
          >
            <FigureViewerDetails figure={figure} onOpenInBook={onOpenInBook && (() => onOpenInBook(figure))} />
          </m.div>
        </AnimatePresence>
      </div>
      <div className="px-4 pt-1 pb-[calc(12px+var(--study-safe-area-bottom))]">
        <div className="mx-auto max-w-160">
          <FigureAskActions disabled={askDisabled} onAsk={mode => onAsk(figure, mode)} />
        </div>
      </div>
    </m.section>
  )
}
