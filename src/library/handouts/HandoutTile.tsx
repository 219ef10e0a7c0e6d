import { HandoutCover } from '@/books/covers/HandoutCover'
import { parseChapterPlace } from '@/books/store/bookLookup'
import { toPersianDigits } from '@/core/format/persian'
import type { BookRecord } from '@/core/nav/bookRecord'
import { VelmorIcon } from '@/ui/brand/VelmorIcon'
import { Icon } from '@/ui/icons/Icon'
import type { HandoutEntry } from '../data/libraryRecords'
import { handoutChapterLine, isHandoutReadable } from './handoutRules'

interface HandoutTileProps {
  entry: HandoutEntry
  book: BookRecord | null
  w: number
  h: number
  onOpen: (entry: HandoutEntry) => void
}

const bookLabelOf = (entry: HandoutEntry) => entry.book_short_label || entry.book_label

export function HandoutTile({ entry, book, w, h, onOpen }: HandoutTileProps) {
  const { title } = entry.resource
  return (
    <button
      type="button"
      onClick={() => onOpen(entry)}
      className="press-97 shrink-0 self-start text-start"
      style={{ width: w }}
    >
      <span aria-hidden className="block">
        <HandoutCover
          book={book}
          w={w}
          h={h}
          title={title}
          bookLabel={bookLabelOf(entry)}
          state={isHandoutReadable(entry) ? 'open' : 'locked'}
          {...parseChapterPlace(handoutChapterLine(entry))}
        />
      </span>
      <span className="mt-2.5 line-clamp-2 font-bold text-[12px] text-ink">{title}</span>
      <PriceLine entry={entry} />
    </button>
  )
}

function PriceLine({ entry }: { entry: HandoutEntry }) {
  if (entry.resource.owned) return <span className="block truncate text-[10.5px] text-faint">{bookLabelOf(entry)}</span>
  if (isHandoutReadable(entry)) {
    return (
      <span className="flex items-center gap-1 font-extrabold text-[11px] text-brand-text">
        <Icon name="check" size={12} strokeWidth={3} />
        رایگان
      </span>
    )
  }
  return (
    <span className="flex items-center gap-1 font-extrabold text-[11.5px] text-ember-text">
      <VelmorIcon size={14} />
      {toPersianDigits(entry.resource.handout?.price_velmor ?? 0)}
    </span>
  )
}
