/*
 * Swaps the old number for the new one in the same grid cell, so the two overlap while they move.
 * The whole counter is hidden from screen readers, as the gallery announces the position itself.
 */
import { toPersianDigits } from '@/core/format/persian'
import { AnimatePresence, m } from '@/ui/motion/m'
import { tickByDirection } from '@/ui/motion/presets'

interface GalleryCounterProps {
  /**
   * Counted from zero, and shown one higher. It is also the key, so a change starts the animation.
   */
  index: number
  count: number
  direction: number
}

/** The position in the gallery, whose number ticks over. */
export const GalleryCounter = ({ index, count, direction }: GalleryCounterProps) => (
  <span aria-hidden className="flex shrink-0 gap-1 text-[11px] text-faint tabular-nums">
    <span className="grid overflow-clip">
      <AnimatePresence initial={false} custom={direction}>
        <m.span
          key={index}
          className="[grid-area:1/1]"
          custom={direction}
          variants={tickByDirection}
          initial="enter"
          animate="center"
          exit="exit"
        >
          {toPersianDigits(index + 1)}
        </m.span>
      </AnimatePresence>
    </span>
    <span>/</span>
    <span>{toPersianDigits(count)}</span>
  </span>
)
