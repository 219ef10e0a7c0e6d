/*
 * Shows a figure's origin twice, as short text for the eye and as one phrase for screen readers,
 * with an optional button that opens the book.
 */
import { joinParts } from '@/core/format/lines'
import { toPersianDigits } from '@/core/format/persian'
import { Icon } from '@/ui/icons/Icon'
import type { FigureRef } from './figureRecords'

interface FigureMetaLineProps {
  figure: FigureRef
  /**
   * Without it the button is left out, as under the card and the gallery's caption.
   */
  onOpenInBook?: () => void
}

/** The book and the page that a figure is from. */
export function FigureMetaLine({ figure, onOpenInBook }: FigureMetaLineProps) {
  const title = toPersianDigits(figure.title)
  // Only null counts as having no page, because a plain truth test would also drop page 0.
  const page = figure.page === null ? '' : toPersianDigits(figure.page)
  // Returning null keeps an empty row from taking up a gap in the parent's grid.
  if (!title && !page && !onOpenInBook) return null
  // Page 12 is seen as "ص ۱۲" but read out as "صفحهٔ ۱۲", so the visible pieces are hidden from
  // screen readers.
  const spoken = joinParts([title, page && `صفحهٔ ${page}`])
  return (
    <div className="flex min-w-0 items-center gap-2 text-[11.5px] text-faint">
      {spoken && (
        <span className="flex min-w-0 items-center gap-2">
          <span className="sr-only">{spoken}</span>
          {title && (
            <span aria-hidden className="truncate">
              {title}
            </span>
          )}
          {title && page && <span aria-hidden className="h-3 w-px shrink-0 bg-line-strong" />}
          {page && (
            <span aria-hidden className="shrink-0">
              ص {page}
            </span>
          )}
        </span>
      )}
      {onOpenInBook && (
        <button
          type="button"
          className="press-96 -my-2 ms-auto flex shrink-0 items-center gap-1.5 py-2 font-bold text-brand-text"
          onClick={onOpenInBook}
        >
          <Icon name="book" size={13} />
          <span className="label-middle">باز کردن در کتاب</span>
        </button>
      )}
    </div>
  )
}
