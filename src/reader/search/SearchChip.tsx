/*
 * Shows a floating bar over the page with the query, the place among the hits and buttons to step
 * through them. It keeps no state: its owner moves the active hit, reopens the sheet or ends the
 * search.
 */
import { Icon } from '@/ui/icons/Icon'
import { m } from '@/ui/motion/m'
import { springs } from '@/ui/motion/presets'
import { BarDivider, floatingBar, PageBarButton } from '../toolbar/ReaderPageBar'

interface SearchChipProps {
  query: string
  /**
   * Ready-made text of the form 3/12. It is laid out left to right, so that the hit's number stays
   * before the count in Persian text.
   */
  position: string
  onOpen: () => void
  onStep: (direction: 1 | -1) => void
  onEnd: () => void
}

/**
 * Serves as both the first and the last state, so the chip rises 10 pixels while fading in and
 * sinks back while fading out. The exit needs an AnimatePresence around the chip.
 */
const away = { opacity: 0, y: 10 }

/** Stays on the page after the search sheet has closed. */
export function SearchChip({ query, position, onOpen, onStep, onEnd }: SearchChipProps) {
  return (
    <m.div
      initial={away}
      animate={{ opacity: 1, y: 0 }}
      exit={away}
      transition={springs.snappy}
      className="pointer-events-none absolute inset-x-3 bottom-17 z-20 flex justify-center"
    >
      <div className={`max-w-full ${floatingBar}`}>
        <button
          type="button"
          onClick={onOpen}
          className="flex h-9.5 min-w-0 items-center gap-1.5 px-2 font-bold text-[13px] text-ink"
        >
          <Icon name="search" size={16} className="shrink-0 text-mut" />
          <span className="max-w-32 truncate">{query}</span>
        </button>
        <span dir="ltr" className="label-middle px-1 font-bold text-[12px] text-mut">
          {position}
        </span>
        <PageBarButton icon="back" label="نتیجهٔ قبلی" onPress={() => onStep(-1)} />
        <PageBarButton icon="fwd" label="نتیجهٔ بعدی" onPress={() => onStep(1)} />
        <BarDivider />
        <PageBarButton icon="x" label="پایان جست‌وجو" onPress={onEnd} />
      </div>
    </m.div>
  )
}
