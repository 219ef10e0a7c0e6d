/*
 * Shows the quoted passage above the field, shortened for display only: the quote object stays as
 * it is. A quote whose page is null is labelled with the reader alone.
 */
import { toPersianDigits } from '@/core/format/persian'
import type { ReaderQuote } from '../../chat/questionContext'
import { RemoveButton } from './RemoveButton'

/**
 * Counted in UTF-16 units. A text of 180 is shown whole, one of 181 is cut to 180 plus an
 * ellipsis, and the style then clamps either to two lines.
 */
const longestQuote = 180

/** The passage from the reader that the question is about. */
export function QuotePreview({ quote, disabled, onClear }: QuotePreviewProps) {
  const { text, page } = quote
  return (
    <div className="flex items-start gap-2 rounded-vm-lg bg-ink/5 py-2 ps-3 pe-2 text-[12px] leading-5">
      <span aria-hidden className="-mt-0.5 font-black text-[18px] text-brand-text">
        ❝
      </span>
      <p className="min-w-0 flex-1">
        <span className="line-clamp-2 break-words text-mut">
          {text.length > longestQuote ? `${text.slice(0, longestQuote)}…` : text}
        </span>
        <b className="font-extrabold text-ink">از ریدر{page !== null && ` • صفحهٔ ${toPersianDigits(page)}`}</b>
      </p>
      <RemoveButton label="حذف نقل‌قول" disabled={disabled} onClick={onClear} />
    </div>
  )
}

interface QuotePreviewProps {
  quote: ReaderQuote
  disabled: boolean
  onClear: () => void
}
