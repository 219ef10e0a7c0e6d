/*
 * Draws a chapter's goftars as a numbered line from top to bottom, with a check on those that are
 * finished. Each row is built from its goftar's own counts and pages, and pressing it sends a page
 * and a volume to `onRead`.
 */
import { toPersianDigits } from '@/core/format/persian'
import { Icon } from '@/ui/icons/Icon'
import { mergeClassNames } from '@/ui/mergeClassNames'
import { cleanGoftarTitle, type Goftar } from '../../progress/bookChapters'
import { type PageNumbering, pageSpanText } from '../../progress/pageNumbering'

interface GoftarTimelineProps {
  /**
   * The order of the array is the order on the line, and the numbers come from it too: the first
   * goftar shows 1 whatever its id is.
   */
  goftars: readonly Goftar[]
  numbering: PageNumbering
  /**
   * The page is where reading stopped, or else the goftar's first page. With a resume page of 14
   * it is 14; with none and a start of 10 it is 10; with none and a start of 0, it is null.
   */
  onRead: (page: number | null, resourceId: string | null) => void
}

// Each row draws its piece of the line; the first and the last draw only the half towards their neighbour.
const linePiece =
  'before:absolute before:inset-y-0 before:start-3.25 before:w-0.5 before:bg-line-strong first:before:top-1/2 last:before:bottom-1/2'

export function GoftarTimeline({ goftars, numbering, onRead }: GoftarTimelineProps) {
  return (
    <ol className="mt-1.5">
      {goftars.map((goftar, index) => {
        const { id, title, start, end, total, readPages, resumePage, resourceId } = goftar
        // The check on `total` keeps a goftar without known pages from counting as finished, since
        // 0 read of 0 would pass the second test. With 5 pages it takes all 5 read; 4 still show
        // the number.
        const isRead = total > 0 && readPages >= total
        // The circle is positioned and has a solid background, so it covers the piece of line that
        // runs behind it. Without `relative` the line would be painted over the number.
        return (
          <li key={id} className={`relative flex items-center gap-3 py-1 ${linePiece}`}>
            <span
              className={mergeClassNames(
                'relative grid size-7 shrink-0 place-items-center rounded-full font-black text-[12px]',
                isRead ? 'bg-brand text-on-brand' : 'bg-bg text-mut inset-ring-2 inset-ring-line-strong',
              )}
            >
              {isRead ? (
                <Icon name="check" size={15} strokeWidth={3.2} label="تمام شده" />
              ) : (
                <span className="label-middle">{toPersianDigits(index + 1)}</span>
              )}
            </span>
            <button
              type="button"
              onClick={() => onRead(resumePage ?? (start || null), resourceId)}
              className="press-98 flex min-w-0 flex-1 items-center gap-3 rounded-vm-lg bg-surf px-3.5 py-2.5 text-start inset-ring inset-ring-line"
            >
              <span className="min-w-0 flex-1">
                <span className="block font-bold text-[13.5px] text-ink">{cleanGoftarTitle(title)}</span>
                <span className="block text-[11.5px] text-faint">
                  {pageSpanText(numbering, resourceId, start, end)}
                </span>
              </span>
              <Icon name="play2" size={16} className="shrink-0 text-brand-text" />
            </button>
          </li>
        )
      })}
    </ol>
  )
}
