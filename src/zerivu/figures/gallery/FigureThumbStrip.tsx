/*
 * Shows the figures as small buttons and keeps the current one in the middle of the row. A tap
 * only reports its position; the mark and the scrolling follow once the parent passes the new
 * index back.
 */
import { useEffect, useRef } from 'react'
import { toPersianDigits } from '@/core/format/persian'
import { useReducedMotion } from '@/ui/env/signals'
import { mergeClassNames } from '@/ui/mergeClassNames'
import { FigureImage } from '../FigureImage'
import type { FigureRef } from '../figureRecords'
import { figureCaptionText } from '../figureTexts'

interface FigureThumbStripProps {
  figures: readonly FigureRef[]
  index: number
  onPick: (index: number) => void
}

export function FigureThumbStrip({ figures, index, onPick }: FigureThumbStripProps) {
  const strip = useRef<HTMLDivElement>(null)
  const isStill = useReducedMotion()
  // Waits for the commit, when the row and its thumbnails exist and can be measured. It also runs
  // on mount, so a gallery that opens at a later figure is centred too.
  useEffect(() => {
    const frame = strip.current!
    // Relies on the buttons being the row's direct children, in the order of `figures`.
    const thumb = frame.children[index]
    if (!thumb || frame.scrollWidth <= frame.clientWidth) return
    // `scrollIntoView` would also scroll the conversation.
    const [outer, inner] = [frame.getBoundingClientRect(), thumb.getBoundingClientRect()]
    // The distance between the two centres. With a row from 0 to 200 and a thumbnail from 180 to
    // 220, it is (400 - 200) / 2 = 100. Being relative, it works in right-to-left rows too.
    const left = (inner.left + inner.right - outer.left - outer.right) / 2
    frame.scrollBy({ left, behavior: isStill ? 'instant' : 'smooth' })
  }, [index, isStill])
  return (
    <div
      ref={strip}
      role="group"
      aria-label="رفتن به شکل"
      className="no-scrollbar -mx-0.5 flex min-w-0 gap-1.5 overflow-x-auto overscroll-x-contain px-0.5 py-0.5"
    >
      {figures.map((figure, at) => (
        <button
          key={figure.id}
          type="button"
          aria-label={toPersianDigits(`شکل ${at + 1}: ${figureCaptionText(figure.caption)}`)}
          aria-current={at === index || undefined}
          className={mergeClassNames(
            'h-8 w-10 shrink-0 rounded-vm-xs transition-[opacity,box-shadow] duration-200 motion-reduce:transition-none',
            at === index ? 'ring-[1.5px] ring-brand-mark' : 'opacity-50 hover:opacity-80',
          )}
          onClick={() => onPick(at)}
        >
          <FigureImage figure={figure} compact="thumb" inset="sm" className="size-full rounded-[inherit]" />
        </button>
      ))}
    </div>
  )
}
