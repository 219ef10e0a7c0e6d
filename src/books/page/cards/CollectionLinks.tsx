import { toPersianDigits } from '@/core/format/persian'
import type { BookRecord } from '@/core/nav/bookRecord'
import { trackEvent } from '@/core/telemetry/telemetry'
import { Icon } from '@/ui/icons/Icon'
import { Card } from '@/ui/surfaces/Card'
import { ListRow } from '@/ui/surfaces/ListRow'
import { BookCover } from '../../covers/BookCover'
import { bookShortTitle } from '../../store/bookLookup'
import { bookVolumes } from '../../store/volumes'

interface CollectionLinksProps {
  book: BookRecord
  books: readonly BookRecord[]
  onOpenBook: (book: BookRecord) => void
}

export function CollectionLinks({ book, books, onOpenBook }: CollectionLinksProps) {
  const collections = books.filter(other => book.collections?.includes(other.id))
  if (!collections.length) return null
  return (
    <Card pad="none" className="px-3.5 py-1">
      {collections.map(collection => (
        <ListRow
          key={collection.id}
          leading={<BookCover book={collection} w={36} h={50} tiltY={14} tiltX={4} interactive={false} />}
          title={placeIn(collection, book)}
          subtitle="یادداشت و پیشرفتت در هر دو یکی است"
          trailing={<Icon name="fwd" size={16} className="shrink-0 text-faint" />}
          onClick={() => {
            trackEvent('book_collection_open')
            onOpenBook(collection)
          }}
        />
      ))}
    </Card>
  )
}

function placeIn(collection: BookRecord, member: BookRecord) {
  const place = bookVolumes(collection).findIndex(volume => volume.memberBookId === member.id) + 1
  const title = bookShortTitle(collection)
  return place ? `جلد ${toPersianDigits(place)} از «${title}»` : `بخشی از «${title}»`
}
