/*
 * Draws a handout as a narrow tile: its cover, the title and a line about its price. `HandoutTile`
 * passes the cover's props through to `HandoutTileCover`, which works out the labels and the lock
 * state from the entry, while `PriceLine` picks what stands under the title.
 */
import { HandoutCover } from '@/books/covers/HandoutCover'
import { parseChapterPlace } from '@/books/store/bookLookup'
import { toPersianDigits } from '@/core/format/persian'
import type { BookRecord } from '@/core/nav/bookRecord'
import { VelmorIcon } from '@/ui/brand/VelmorIcon'
import { Icon } from '@/ui/icons/Icon'
import type { HandoutEntry } from '../data/libraryRecords'
import { handoutBookLabel, handoutChapterLine, handoutPrice, isHandoutReadable } from './handoutRules'

interface HandoutTileCoverProps {
  entry: HandoutEntry
  book: BookRecord | null
  w: number
  h: number
  tiltY?: number
  tiltX?: number
}

/**
 * `entry` is taken out and the rest is spread onto the cover. The chapter's props are spread last,
 * so they would win over any of the same name.
 */
function HandoutTileCover({ entry, ...cover }: HandoutTileCoverProps) {
  return (
    <HandoutCover
      {...cover}
      title={entry.resource.title}
      bookLabel={handoutBookLabel(entry)}
      state={isHandoutReadable(entry) ? 'open' : 'locked'}
      {...parseChapterPlace(handoutChapterLine(entry))}
    />
  )
}

interface HandoutTileProps extends HandoutTileCoverProps {
  onOpen: (entry: HandoutEntry) => void
}

export function HandoutTile({ onOpen, ...cover }: HandoutTileProps) {
  // The cover's width is also set on the button, which makes a long title wrap beneath the cover.
  const { entry, w } = cover
  return (
    <button
      type="button"
      onClick={() => onOpen(entry)}
      className="press-97 shrink-0 self-start text-start"
      style={{ width: w }}
    >
      <span aria-hidden className="block">
        <HandoutTileCover {...cover} />
      </span>
      <span className="mt-2.5 line-clamp-2 font-bold text-[12px] text-ink">{entry.resource.title}</span>
      <PriceLine entry={entry} />
    </button>
  )
}

/**
 * The order of the checks matters: an owned handout is readable as well, and would be called free
 * if the second check came first.
 */
function PriceLine({ entry }: { entry: HandoutEntry }) {
  if (entry.resource.owned)
    return <span className="block truncate text-[10.5px] text-faint">{handoutBookLabel(entry)}</span>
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
      {toPersianDigits(handoutPrice(entry))}
    </span>
  )
}
