import { BookCover } from '@/books/covers/BookCover'
import { toPersianDigits } from '@/core/format/persian'
import type { BookRecord } from '@/core/nav/bookRecord'
import css from './newsSheet.module.css'

/** The announced books, fanned out; the first lies on top. */
export function NewsBookStack({ books }: { books: BookRecord[] }) {
  const [first, ...others] = books
  if (!first) return null
  if (!others.length) return <BookCover book={first} w={104} h={146} tiltY={18} tiltX={5} interactive={false} />
  const hidden = books.length - 3
  return (
    <div className={css.stack}>
      {others.slice(0, 2).map(book => (
        <div key={book.id} className={css.fanned}>
          <BookCover book={book} w={96} h={136} tiltY={0} tiltX={0} interactive={false} />
        </div>
      ))}
      <BookCover book={first} w={96} h={136} tiltY={14} tiltX={4} interactive={false} />
      {hidden > 0 && (
        <span dir="ltr" className={css.more}>
          +{toPersianDigits(hidden)}
        </span>
      )}
    </div>
  )
}
