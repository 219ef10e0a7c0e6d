/*
 * Lists the books on the student's shelf in a drawer and hands the chosen one to the caller. The
 * ids come from the shelf store and are matched with the books passed in; then the search text
 * narrows the list. A pick reports the book first and closes the sheet after.
 */
import { memo, useState } from 'react'
import { matchesQuery } from '@/books/store/bookLookup'
import { useShelfStore } from '@/books/store/shelf'
import type { BookRecord } from '@/core/nav/bookRecord'
import { Button } from '@/ui/controls/Button'
import { SearchField } from '@/ui/controls/SearchField'
import { StudyDrawer } from '@/ui/sheet/StudyDrawer'
import { SheetHeader } from '@/ui/surfaces/SheetHeader'
import { BookPickerRow } from './BookPickerRow'

interface BookPickerSheetProps {
  open: boolean
  books: readonly BookRecord[]
  currentBookId: string | null
  title?: string
  onSelect: (book: BookRecord) => void
  /** Leads to where books are found. */
  onAddBook?: () => void
  onClose: () => void
}

/** Picks a book of the student's shelf. */
export function BookPickerSheet(props: BookPickerSheetProps) {
  const { open, title = 'انتخاب کتاب', onClose } = props
  return (
    <StudyDrawer open={open} onOpenChange={next => !next && onClose()} title={title} layer={200} maxHeight="86%">
      <SheetHeader title={title} onClose={onClose} />
      <ShelfBooks {...props} />
    </StudyDrawer>
  )
}

/** The book added last comes first, before all the current one if it isn't on the shelf. */
function pickableBooks(books: readonly BookRecord[], shelf: readonly string[], currentBookId: string | null) {
  // The reversed list is a copy, so putting an id in front of it leaves the store's array alone. A
  // shelf of a, b, c with d as the current book gives d, c, b, a.
  const ids = shelf.toReversed()
  if (currentBookId !== null && !shelf.includes(currentBookId)) ids.unshift(currentBookId)
  // An id without a matching book yields an empty array, which flatMap drops, so the shelf may
  // name books that aren't in the list.
  return ids.flatMap(id => books.find(book => book.id === id) ?? [])
}

/**
 * Compared with the number of pickable books, not of those found, so the field doesn't vanish
 * while a search narrows the list.
 */
const searchableFrom = 7

// While the sheet closes it keeps what it showed.
const ShelfBooks = memo(
  function ShelfBooks({ books, currentBookId, onSelect, onAddBook, onClose }: BookPickerSheetProps) {
    const shelf = useShelfStore(state => state.ids)
    const [query, setQuery] = useState('')
    const own = pickableBooks(books, shelf, currentBookId)
    // All three names are joined into one text, so a book can be found by its full, short or Latin
    // title.
    const found = own.filter(book => matchesQuery(`${book.title} ${book.shortTitle ?? ''} ${book.titleLatin}`, query))

    // Only a pick closes the sheet from here; the button that leads to more books leaves closing
    // to its callback.
    function pick(book: BookRecord) {
      onSelect(book)
      onClose()
    }

    return (
      <>
        {own.length >= searchableFrom && (
          <SearchField
            value={query}
            onChange={setQuery}
            placeholder="جست‌وجو تو قفسه‌ات…"
            className="mx-4.5 mb-2 shrink-0"
          />
        )}
        <div className="flex min-h-0 flex-col gap-1 overflow-y-auto px-3 pb-5">
          {found.map(book => (
            <BookPickerRow key={book.id} book={book} active={book.id === currentBookId} onPick={() => pick(book)} />
          ))}
          {found.length === 0 && (
            <p className="py-8 text-center text-[13px] text-mut">
              {own.length > 0 ? 'چیزی پیدا نشد.' : 'هنوز کتابی توی قفسه‌ات نیست.'}
            </p>
          )}
          {onAddBook && (
            <Button variant="ghost" block onClick={onAddBook}>
              همهٔ کتاب‌ها و جزوه‌ها تو کتابخونه
            </Button>
          )}
        </div>
      </>
    )
  },
  (_, next) => !next.open,
)
