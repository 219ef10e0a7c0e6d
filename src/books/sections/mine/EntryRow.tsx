/*
 * Draws one pressable list row with a colour bar, up to two texts, a meta line and an optional
 * page badge. It holds no state, and callers prepare all texts, including the page number's
 * digits.
 */
import { type NoteColor, noteColors } from '@/reader/state/noteColors'
import { mergeClassNames } from '@/ui/mergeClassNames'
import { Badge } from '@/ui/surfaces/Badge'

interface EntryRowProps {
  /** A key of the notes' palette. Any other value is drawn in gold. */
  color: string
  /**
   * Without a title, or with an empty one, the text takes over the title's bolder style.
   */
  title?: string
  text: string
  /**
   * Limited to 2 and 3 because each has its own fixed clamp class below.
   */
  lines: 2 | 3
  meta: string
  /**
   * Null draws no badge.
   */
  page: string | null
  onOpen: () => void
}

/** A note or a highlight in a list. */
export function EntryRow({ color, title, text, lines, meta, page, onOpen }: EntryRowProps) {
  // The colour is any string, so the cast below promises more than is known; the optional access
  // and the fallback are what keep an unknown key from throwing.
  return (
    <button
      type="button"
      onClick={onOpen}
      className="press-98 flex w-full items-center gap-3 rounded-vm-lg bg-surf p-3 text-start shadow-vm-card"
    >
      <span
        className="w-1 shrink-0 self-stretch rounded-full"
        style={{ background: noteColors[color as NoteColor]?.value ?? 'var(--vm-gold)' }}
      />
      <span className="min-w-0 flex-1">
        {title && (
          <span data-clarity-mask="true" className="block truncate font-extrabold text-[13.5px] text-ink leading-6">
            {title}
          </span>
        )}
        {text && (
          <span
            data-clarity-mask="true"
            className={mergeClassNames(
              'wrap-anywhere leading-6',
              title ? 'text-[12.5px] text-mut' : 'font-bold text-[13.5px] text-ink',
              lines === 2 ? 'line-clamp-2' : 'line-clamp-3',
            )}
          >
            {text}
          </span>
        )}
        <span className="mt-0.5 block truncate text-[11px] text-faint">{meta}</span>
      </span>
      {page && <Badge className="bg-hover">ص {page}</Badge>}
    </button>
  )
}
