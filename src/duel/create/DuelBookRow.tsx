/*
 * Draws the chosen book and chapter as one wide button that leads back to choosing. It holds no
 * state: the parent passes the choice in and decides what a tap does.
 */
import { BookCover } from '@/books/covers/BookCover'
import { bookShortTitle } from '@/books/store/bookLookup'
import type { BookRecord } from '@/core/nav/bookRecord'
import { Icon } from '@/ui/icons/Icon'

interface DuelBookRowProps {
  book: BookRecord | null
  /** The chapter or the lesson; null for a random chapter. */
  topicLabel: string | null
  disabled: boolean
  onClick: () => void
}

/** Shows where the questions come from, and leads back to the choice. */
export function DuelBookRow({ book, topicLabel, disabled, onClick }: DuelBookRowProps) {
  return (
    <button
      type="button"
      disabled={disabled}
      onClick={onClick}
      className="press-98 flex w-full items-center gap-3 rounded-vm-lg bg-ink/4 p-3 text-start disabled:opacity-60"
    >
      {book ? (
        <BookCover book={book} w={40} h={56} tiltX={4} tiltY={14} interactive={false} />
      ) : (
        <span className="h-14 w-10 shrink-0 rounded-vm-xs bg-ink/8" />
      )}
      <span className="min-w-0 flex-1">
        <span className="block text-[11px] text-faint">سؤال‌ها از</span>
        <span className="block truncate font-extrabold text-[14px] text-ink">
          {book ? bookShortTitle(book) : 'کتاب'}
        </span>
        <span className="block truncate text-[12px] text-mut">{topicLabel ?? 'یه فصل تصادفی'}</span>
      </span>
      <span className="flex shrink-0 items-center gap-1 rounded-full bg-raised px-2.5 py-1.5 font-bold text-[11.5px] text-mut inset-ring inset-ring-line">
        <Icon name="edit" size={13} strokeWidth={2.3} />
        عوض کن
      </span>
    </button>
  )
}
