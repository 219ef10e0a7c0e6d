import { BookCover } from '@/books/covers/BookCover'
import type { BookRecord } from '@/core/nav/bookRecord'

interface HandoutBookCoverProps {
  book: BookRecord | null
  w: number
  h: number
  tiltY: number
  tiltX: number
}

/** The cover of a handout's book, or a plain block when the catalogue doesn't list the book. */
export function HandoutBookCover({ book, ...size }: HandoutBookCoverProps) {
  return (
    <span aria-hidden className="flex shrink-0">
      {book ? (
        <BookCover book={book} {...size} interactive={false} />
      ) : (
        <span className="rounded-vm-xs bg-hover" style={{ width: size.w, height: size.h }} />
      )}
    </span>
  )
}
