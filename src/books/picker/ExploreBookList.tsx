/*
 * Shows books grouped by grade for browsing, or as one group of matches while there is a search
 * text. The shelf's ids from the store steer both the order of the grades and the mark at the end
 * of each row, so a change to the shelf redraws the list. What a pick does is left to the caller
 * through onPick.
 */
import type { BookRecord } from '@/core/nav/bookRecord'
import { Button } from '@/ui/controls/Button'
import { Icon } from '@/ui/icons/Icon'
import { Badge } from '@/ui/surfaces/Badge'
import { ListNote } from '@/ui/surfaces/ListNote'
import { useShelfStore } from '../store/shelf'
import { BookPickerRow } from './BookPickerRow'
import { exploreRowLine, groupBooksByGrade, searchGroups } from './pickerLists'

interface ExploreBookListProps {
  books: readonly BookRecord[]
  currentBookId?: string | null
  query: string
  /**
   * Replaces the default line of a row; null, undefined or an empty text falls back to the grades
   * and chapter count.
   */
  describe?: (book: BookRecord) => string | null | undefined
  onPick: (book: BookRecord) => void
  onLibrary?: () => void
}

export function ExploreBookList({ books, currentBookId, query, describe, onPick, onLibrary }: ExploreBookListProps) {
  const shelfIds = useShelfStore(shelf => shelf.ids)
  // A query of spaces counts as no search and keeps the grade groups.
  const isSearching = query.trim() !== ''
  const groups = isSearching ? searchGroups(books, query) : groupBooksByGrade(books, shelfIds)
  return (
    <div className="flex flex-col gap-2">
      {!groups.length && <ListNote>{isSearching ? 'کتابی با این اسم پیدا نشد.' : 'فعلاً کتابی اینجا نیست.'}</ListNote>}
      {groups.map(group => (
        <section key={group.key} aria-label={group.title} className="flex flex-col gap-1">
          <h3 className="sticky top-0 z-1 bg-(--study-bg-elev) px-2.5 py-2 font-extrabold text-[12px] text-mut">
            {group.title}
          </h3>
          {group.books.map(book => (
            <BookPickerRow
              key={book.id}
              book={book}
              line={describe?.(book) || exploreRowLine(book)}
              active={book.id === currentBookId}
              trailing={<TakeMark onShelf={shelfIds.includes(book.id)} />}
              onPick={() => onPick(book)}
            />
          ))}
        </section>
      ))}
      {!isSearching && onLibrary && (
        <Button variant="ghost" size="sm" block onClick={onLibrary} trailing={<Icon name="fwd" size={15} />}>
          همهٔ کتاب‌ها و جزوه‌ها تو کتابخونه
        </Button>
      )}
    </div>
  )
}

/**
 * A label and no control of its own: it gets no handler, and picking goes through the row's
 * onPick.
 */
function TakeMark({ onShelf }: { onShelf: boolean }) {
  if (onShelf) return <span className="shrink-0 font-bold text-[11.5px] text-faint">تو قفسه‌ات</span>
  return (
    <Badge tone="brand" icon={<Icon name="plus" size={13} strokeWidth={2.6} />} className="px-2.5 py-1.5 text-[11.5px]">
      برداشتن
    </Badge>
  )
}
