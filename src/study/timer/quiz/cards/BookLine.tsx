import { BookCover } from '@/books/covers/BookCover'
import type { BookRecord } from '@/core/nav/bookRecord'
import { Icon } from '@/ui/icons/Icon'
import { IconTile } from '@/ui/marks/IconTile'

interface BookLineProps {
  /** Null when the round had no book, or one that the library doesn't know. */
  book: BookRecord | null
  name: string
  sub: string
}

/** What the questions are about. */
export const BookLine = ({ book, name, sub }: BookLineProps) => (
  <div className="flex min-w-0 items-center gap-3">
    {book ? (
      <span aria-hidden className="flex shrink-0">
        <BookCover book={book} w={36} h={50} tiltY={0} tiltX={0} interactive={false} />
      </span>
    ) : (
      <IconTile color="#6BB6FF" size={44}>
        <Icon name="book" size={21} className="text-info" />
      </IconTile>
    )}
    <BookNameLines name={name} sub={sub} />
  </div>
)

const BookNameLines = ({ name, sub }: Pick<BookLineProps, 'name' | 'sub'>) => (
  <span className="min-w-0 flex-1 text-start">
    <span className="line-clamp-2 font-extrabold text-[14px] text-ink leading-6">{name}</span>
    <span className="block truncate text-[12px] text-mut leading-5">{sub}</span>
  </span>
)
