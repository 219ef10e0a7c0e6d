import { BookCover } from '@/books/covers/BookCover'
import type { BookRecord } from '@/core/nav/bookRecord'
import { Icon } from '@/ui/icons/Icon'
import { ListRow } from '@/ui/surfaces/ListRow'

interface NewsBookListProps {
  books: BookRecord[]
  onOpenBook: (book: BookRecord) => void
}

export function NewsBookList({ books, onOpenBook }: NewsBookListProps) {
  return (
    <div className="mt-5 rounded-vm-lg border border-line bg-surf px-3.5">
      {books.map(book => (
        <ListRow
          key={book.id}
          leading={<BookCover book={book} w={34} h={48} interactive={false} />}
          title={book.title}
          trailing={<Icon name="fwd" size={18} className="text-faint" />}
          onClick={() => onOpenBook(book)}
        />
      ))}
    </div>
  )
}
