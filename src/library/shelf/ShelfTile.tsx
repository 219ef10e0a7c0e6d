/*
 * Draws one book of the shelf as a button: the cover with its badges, a short title and a status
 * line. The tile is memoized and depends on its props alone, while `StatusLine` subscribes to the
 * reading progress and the current day. A change in either can thus update the line without
 * drawing the cover again.
 */
import { memo } from 'react'
import { BookCover } from '@/books/covers/BookCover'
import { BookStatusBadge } from '@/books/status/BookStatusBadge'
import { bookShortTitle } from '@/books/store/bookLookup'
import { useBookProgress } from '@/books/store/bookProgress'
import { countLabel } from '@/core/format/lines'
import { toPersianDigits } from '@/core/format/persian'
import { formatRelativeDay } from '@/core/format/times'
import type { BookRecord } from '@/core/nav/bookRecord'
import { useLocalDay } from '@/core/time/useLocalDay'
import { Icon } from '@/ui/icons/Icon'
import { ProgressBar } from '@/ui/indicators/ProgressBar'
import { mergeClassNames } from '@/ui/mergeClassNames'
import { Badge } from '@/ui/surfaces/Badge'
import { coverSizeOf } from '../tiles/gridMetrics'
import { TileCell } from '../tiles/TileCell'

interface ShelfTileProps {
  book: BookRecord
  /**
   * The height follows from it through `coverSizeOf`: 118 gives 165.
   */
  coverW: number
  /**
   * Dims the cover and takes over the status line, even for a book with progress.
   */
  needsNetwork: boolean
  /**
   * Matters only while the book has no progress and doesn't need the network.
   */
  fresh?: boolean
  /** The number of this book's handouts that the student owns. */
  handouts?: number
  onOpen: (book: BookRecord) => void
}

export const ShelfTile = memo(function ShelfTile(props: ShelfTileProps) {
  // `fresh` isn't picked out here, because `StatusLine` receives the props as a whole.
  const { book, coverW, needsNetwork, handouts = 0, onOpen } = props
  return (
    <TileCell w={coverW}>
      <button type="button" onClick={() => onOpen(book)} className="press-97 block w-full text-start">
        <span className={mergeClassNames('relative flex transition-opacity', needsNetwork && 'opacity-55')}>
          {/* A gradient gives the glow of a blur filter without its cost on every frame of a scroll. */}
          <span
            className="absolute -inset-x-2 -bottom-4 h-10 opacity-45"
            style={{ background: `radial-gradient(closest-side, ${book.palette[1]}, transparent)` }}
          />
          <BookStatusBadge book={book} raised={handouts > 0}>
            <span aria-hidden className="flex">
              <BookCover book={book} {...coverSizeOf(coverW)} />
            </span>
          </BookStatusBadge>
          {handouts > 0 && (
            <Badge
              icon={<Icon name="handout" size={11} />}
              className="absolute start-1.5 bottom-2 bg-black/72 text-white"
            >
              {countLabel(handouts, 'جزوه')}
            </Badge>
          )}
        </span>
        <span className="relative mt-2.5 mb-1 line-clamp-2 font-bold text-[12px] text-ink">{bookShortTitle(book)}</span>
        <StatusLine {...props} />
      </button>
    </TileCell>
  )
})

/**
 * Shows one state, and the order of the checks is their priority. A book read to 40 percent shows
 * just the network badge when it needs the network, and otherwise its bar and ٪۴۰.
 */
function StatusLine({ book, needsNetwork, fresh }: ShelfTileProps) {
  // Both hooks run before the first return, even when their values go unused, to keep their order
  // the same on every render.
  const { percent, lastReadAt } = useBookProgress(book)
  const today = useLocalDay()
  if (needsNetwork) return <Badge icon={<Icon name="cloudoff" size={11} />}>نیاز به اینترنت</Badge>
  // The percentage runs to 100 but the bar takes a fraction, so 40 is passed as 0.4. The day is
  // left out when no time of reading is known.
  if (percent > 0) {
    return (
      <>
        <ProgressBar value={percent / 100} height={3} className="my-1" />
        <span className="flex justify-between gap-1 text-[10.5px] text-faint">
          <span className="font-extrabold text-brand-text">{`٪${toPersianDigits(percent)}`}</span>
          {lastReadAt !== null && <span className="truncate">{formatRelativeDay(lastReadAt, today)}</span>}
        </span>
      </>
    )
  }
  return fresh ? <Badge tone="brand">تازه</Badge> : <span className="block text-[10.5px] text-faint">شروع نشده</span>
}
