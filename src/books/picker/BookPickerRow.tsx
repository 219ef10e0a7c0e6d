import type { ReactNode } from 'react'
import type { BookRecord } from '@/core/nav/bookRecord'
import { Icon } from '@/ui/icons/Icon'
import { mergeClassNames } from '@/ui/mergeClassNames'
import { BookCover } from '../covers/BookCover'
import { bookShortTitle } from '../store/bookLookup'
import { pickerRowLook } from './pickerLook'

interface BookPickerRowProps {
  book: BookRecord
  line: string
  active: boolean
  trailing: ReactNode
  /** Makes the row a toggle of a list in which several books can be chosen. */
  pressed?: boolean
  onPick: () => void
}

export function BookPickerRow({ book, line, active, trailing, pressed, onPick }: BookPickerRowProps) {
  const isCurrent = active && pressed === undefined
  return (
    <button
      type="button"
      aria-current={isCurrent || undefined}
      aria-pressed={pressed}
      onClick={onPick}
      className={mergeClassNames(
        'press-98 flex h-16.5 w-full shrink-0 items-center gap-3 rounded-vm-lg px-2.5 text-start [content-visibility:auto] focus-visible:-outline-offset-2',
        pickerRowLook(active),
      )}
    >
      <span aria-hidden className="flex">
        <BookCover book={book} w={34} h={46} tiltY={0} tiltX={0} interactive={false} />
      </span>
      <span className="min-w-0 flex-1">
        <span className="block truncate font-extrabold text-[14px] text-ink">{bookShortTitle(book)}</span>
        {line && <span className="block truncate text-[11.5px] text-faint">{line}</span>}
      </span>
      {isCurrent ? (
        <span className="grid size-5.5 shrink-0 place-items-center rounded-full bg-brand text-on-brand">
          <Icon name="check" size={13} strokeWidth={3} />
        </span>
      ) : (
        trailing
      )}
    </button>
  )
}
