import type { KeyboardEvent } from 'react'
import { FigureButton } from '../FigureButton'
import { clampIndex, positionText } from '../figureIndex'
import type { FigureRef } from '../figureRecords'
import { figureAspect, figureCaptionText } from '../figureTexts'
import { useStripScroll } from './useStripScroll'

interface GalleryStripProps {
  figures: readonly FigureRef[]
  index: number
  onIndex: (index: number) => void
  onOpen: (index: number, opener: HTMLElement) => void
}

/** The pictures of a gallery, one as wide as the strip. */
export function GalleryStrip({ figures, index, onIndex, onOpen }: GalleryStripProps) {
  const strip = useStripScroll(index, onIndex)
  const count = figures.length
  const narrowest = Math.min(...figures.map(({ aspect }) => figureAspect(aspect)))

  function turnPage(event: KeyboardEvent<HTMLElement>) {
    const step = { ArrowLeft: 1, ArrowRight: -1 }[event.key]
    if (!step) return
    event.preventDefault()
    event.stopPropagation()
    const next = clampIndex(index + step, count)
    onIndex(next)
    // A slide that has the focus passes it on, or Enter would open a figure that isn't seen.
    const slide = event.currentTarget.children[next]
    if (event.target !== event.currentTarget && slide instanceof HTMLElement) slide.focus({ preventScroll: true })
  }

  return (
    <div
      {...strip}
      role="region"
      aria-roledescription="گالری"
      aria-label={`شکل‌های این جواب، ${positionText(index, count)}`}
      // biome-ignore lint/a11y/noNoninteractiveTabindex: the arrow keys scroll it
      tabIndex={0}
      className="no-scrollbar flex max-h-80 w-full snap-x snap-mandatory overflow-x-auto overscroll-x-contain rounded-vm-lg bg-paper"
      style={{ aspectRatio: Math.min(1.8, Math.max(1, narrowest)) }}
      onKeyDown={turnPage}
    >
      {figures.map((figure, slide) => (
        <FigureButton
          key={figure.id}
          figure={figure}
          label={`${figureCaptionText(figure.caption)}، ${positionText(slide, count)}، دیدن در اندازهٔ بزرگ`}
          kind="اسلاید"
          eager={slide < 2}
          className="size-full shrink-0 snap-center snap-always rounded-vm-lg focus-visible:outline-offset-[-2px]"
          imageClassName="size-full rounded-[inherit]"
          onOpen={button => onOpen(slide, button)}
        />
      ))}
    </div>
  )
}
