import type { CSSProperties } from 'react'
import { BookCover } from '@/books/covers/BookCover'
import { bookShortTitle } from '@/books/store/bookLookup'
import type { BookRecord } from '@/core/nav/bookRecord'
import { Button } from '@/ui/controls/Button'
import { Icon } from '@/ui/icons/Icon'
import { mergeClassNames } from '@/ui/mergeClassNames'
import css from './teachers.module.css'

interface BookOfferBarProps {
  book: BookRecord
  /** The book belongs to a grade that the student has yet to reach. */
  higherGrade?: boolean
  onSwitch: () => void
  onDismiss: () => void
}

/** Offers to answer the last question from the book that it belongs to. */
export function BookOfferBar({ book, higherGrade = false, onSwitch, onDismiss }: BookOfferBarProps) {
  return (
    <div
      role="status"
      style={{ '--tint': book.palette[0] } as CSSProperties}
      className={mergeClassNames(
        'flex items-center gap-2 rounded-vm-lg bg-[color-mix(in_srgb,var(--tint)_16%,var(--vm-surf))] py-2 ps-3 pe-1.5 inset-ring inset-ring-[color-mix(in_srgb,var(--tint)_35%,var(--vm-line))]',
        css.offer,
      )}
    >
      <span aria-hidden className="shrink-0">
        <BookCover book={book} w={36} h={50} tiltX={6} tiltY={-20} interactive={false} />
      </span>
      <p className="ms-1 min-w-0 flex-1">
        <span className="block text-[11.5px] text-mut">این سؤال از این کتابه{higherGrade && ' • پایهٔ بالاتر'}</span>
        <b className="block truncate font-extrabold text-[13.5px] text-ink">{bookShortTitle(book)}</b>
      </p>
      <Button
        size="sm"
        variant="tonal"
        isFinal
        className="px-2.5"
        icon={<Icon name="swap" size={15} />}
        onClick={onSwitch}
      >
        تغییر کتاب
      </Button>
      <span className="h-6 w-px shrink-0 bg-line-strong" />
      <button
        type="button"
        aria-label="نه، با همین کتاب بمونه"
        title="نه، با همین کتاب بمونه"
        onClick={onDismiss}
        className="press-92 relative grid size-8 shrink-0 place-items-center rounded-full text-mut after:absolute after:-inset-1.5 hover:text-ink"
      >
        <Icon name="x" size={15} strokeWidth={2.4} />
      </button>
    </div>
  )
}
