/*
 * Lists books to choose from in one of two modes. Without selectedIds it shows the shelf plus the
 * current book and marks that one; with them it shows the given books as toggles. Either list is
 * then narrowed by the search text, and if the caller counts matches outside the shelf, a button
 * can lead on to them.
 */
import { useState } from 'react'
import { toPersianDigits } from '@/core/format/persian'
import type { BookRecord } from '@/core/nav/bookRecord'
import { Button } from '@/ui/controls/Button'
import { SearchField } from '@/ui/controls/SearchField'
import { ListNote } from '@/ui/surfaces/ListNote'
import { ShelfAddMark } from '../covers/ShelfAddMark'
import { useShelfStore } from '../store/shelf'
import { BookPickerRow } from './BookPickerRow'
import { bookMatches, pickableBooks, shelfRowLine } from './pickerLists'

interface ShelfBookListProps {
  books: readonly BookRecord[]
  currentBookId?: string | null
  /** Lists all the given books, whatever the shelf holds, and lets several be chosen. */
  selectedIds?: readonly string[]
  onSelect: (book: BookRecord) => void
  emptyLabel?: string
  /** Whether the list has its own search field. By default a long list has one. */
  searchable?: boolean
  describe?: (book: BookRecord) => string | null | undefined
  /** The text of a search field outside the list, which replaces its own. */
  query?: string
  onExplore?: () => void
  /** The number of books that match the search but aren't on the shelf. */
  exploreMatches?: number
}

const searchableFrom = 7

export function ShelfBookList({
  books,
  currentBookId,
  selectedIds,
  onSelect,
  emptyLabel = 'چیزی پیدا نشد.',
  searchable,
  describe,
  query,
  onExplore,
  exploreMatches = 0,
}: ShelfBookListProps) {
  const shelfIds = useShelfStore(shelf => shelf.ids)
  const [ownQuery, setOwnQuery] = useState('')
  // An empty selectedIds still means the mode with several choices, since an empty array is
  // truthy.
  const listed = selectedIds ? books : pickableBooks(books, shelfIds, currentBookId)
  // An outside query wins even while it is empty; undefined falls back to the list's own field.
  const text = query ?? ownQuery
  const found = listed.filter(book => bookMatches(book, text))
  const more = exploreMatches > 0 ? toPersianDigits(exploreMatches) : null
  const exploreButton = (label: string) =>
    onExplore && (
      <Button variant="tonal" size="sm" onClick={onExplore}>
        {label}
      </Button>
    )

  // Tests the list before the search, so an empty shelf gets this note and a search without
  // matches gets emptyLabel below.
  if (!listed.length) {
    return <ListNote action={exploreButton('از «کاوش» یکی بردار')}>هنوز کتابی توی قفسه‌ات نیست.</ListNote>
  }
  // The search field depends on the length of the unfiltered list. With 7 books and a text that
  // leaves 1, the field stays, so typing can't remove it.
  return (
    <div className="flex flex-col gap-1">
      {query === undefined && (searchable ?? listed.length >= searchableFrom) && (
        <SearchField value={ownQuery} onChange={setOwnQuery} placeholder="جست‌وجوی کتاب…" className="mx-1.5 mb-1" />
      )}
      {found.map(book => {
        // Undefined without selectedIds, and then the current book is the active one. A false must
        // stay false, hence ?? below and not ||: among several choices the current book isn't
        // highlighted unless selected.
        const pressed = selectedIds?.includes(book.id)
        return (
          <BookPickerRow
            key={book.id}
            book={book}
            line={describe?.(book) || shelfRowLine(book)}
            active={pressed ?? book.id === currentBookId}
            pressed={pressed}
            trailing={
              pressed !== undefined && (
                <ShelfAddMark on={pressed} size={20} className={pressed ? 'text-brand-text' : 'text-mut'} />
              )
            }
            onPick={() => onSelect(book)}
          />
        )
      })}
      {!found.length && <ListNote action={more && exploreButton(`${more} کتاب تو «کاوش» هست`)}>{emptyLabel}</ListNote>}
      {found.length > 0 && text.trim() && more && onExplore && (
        <Button variant="ghost" size="sm" block onClick={onExplore} className="text-brand-text">
          {`${more} کتاب دیگه تو «کاوش»`}
        </Button>
      )}
    </div>
  )
}
