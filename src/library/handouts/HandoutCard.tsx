/*
 * Draws a handout as one wide button: the book's cover with a paper sheet over its corner, the
 * title and counts, and a badge with a play or lock mark. Labels, price, counts and the right to
 * read come from `handoutRules`, so the card itself only chooses how to show them. It keeps no
 * state and passes the entry to `onOpen` on a press.
 */
import { countLabel, joinParts } from '@/core/format/lines'
import { toPersianDigits } from '@/core/format/persian'
import type { BookRecord } from '@/core/nav/bookRecord'
import { VelmorIcon } from '@/ui/brand/VelmorIcon'
import { Icon } from '@/ui/icons/Icon'
import { mergeClassNames } from '@/ui/mergeClassNames'
import { Badge } from '@/ui/surfaces/Badge'
import type { HandoutEntry } from '../data/libraryRecords'
import { HandoutBookCover } from './HandoutBookCover'
import { handoutBookLabel, handoutChapterLine, handoutPrice, handoutStats, isHandoutReadable } from './handoutRules'

interface HandoutCardProps {
  entry: HandoutEntry
  /**
   * Null leaves a plain block of the same size in place of the cover, so the text keeps its
   * position.
   */
  book: BookRecord | null
  /**
   * Called for locked handouts too; the caller decides whether to open the text or an offer.
   */
  onOpen: (entry: HandoutEntry) => void
}

export function HandoutCard({ entry, book, onOpen }: HandoutCardProps) {
  // Zero counts are dropped, so a handout with 12 questions, 0 cards and 0 minutes shows just the
  // questions, and one with no counts loses the whole line.
  const counts = handoutStats(entry).filter(({ count }) => count > 0)
  // Decides the badge, the circle's colours and its icon together. An owned handout is readable
  // even when locked, so the badge asks about `owned` first and says "free" for the rest.
  const readable = isHandoutReadable(entry)
  return (
    <button
      type="button"
      onClick={() => onOpen(entry)}
      className="flex size-full items-center gap-3.5 rounded-vm-xl bg-surf p-3.5 text-start shadow-vm-card transition-[scale] duration-150 active:scale-[0.985]"
    >
      <span className="relative shrink-0">
        <HandoutBookCover book={book} w={52} h={73} tiltY={10} tiltX={3} />
        <PaperSheet />
      </span>
      <span className="min-w-0 flex-1">
        <span className="block truncate text-[11px] text-faint">
          {joinParts([handoutBookLabel(entry), handoutChapterLine(entry)], ' • ')}
        </span>
        <span className="mt-0.5 line-clamp-2 font-extrabold text-[13.5px] text-ink">{entry.resource.title}</span>
        {counts.length > 0 && (
          <span className="mt-1 flex flex-wrap gap-x-2.5 whitespace-nowrap text-[11px] text-mut">
            {counts.map(({ count, noun }) => (
              <span key={noun}>{countLabel(count, noun)}</span>
            ))}
          </span>
        )}
      </span>
      <span className="flex shrink-0 flex-col items-center gap-2">
        {readable ? (
          <Badge tone="brand" icon={<Icon name="check" size={11} strokeWidth={3} />}>
            {entry.resource.owned ? 'مال تو' : 'رایگان'}
          </Badge>
        ) : (
          <Badge tone="ember" icon={<VelmorIcon size={14} />}>
            {toPersianDigits(handoutPrice(entry))}
          </Badge>
        )}
        <span
          className={mergeClassNames(
            'grid size-8 place-items-center rounded-full',
            readable ? 'bg-brand text-on-brand' : 'bg-hover text-mut',
          )}
        >
          <Icon name={readable ? 'play' : 'lock'} size={15} />
        </span>
      </span>
    </button>
  )
}

/**
 * Placed against the nearest positioned parent, so it needs the `relative` wrapper around the
 * cover. The class on the outer span gives the four lines their height.
 */
const PaperSheet = () => (
  <span className="absolute -start-1.5 -bottom-1.5 flex h-9.5 w-8.5 -rotate-7 flex-col gap-1 rounded-[5px] bg-white p-1.5 shadow-vm-float *:h-[3px] *:rounded-full">
    <span className="w-3/5 bg-brand-mark" />
    <span className="bg-black/15" />
    <span className="bg-black/15" />
    <span className="w-4/5 bg-black/15" />
  </span>
)
