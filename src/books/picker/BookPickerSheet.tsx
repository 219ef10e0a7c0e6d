import { useState } from 'react'
import { toPersianDigits } from '@/core/format/persian'
import type { BookRecord } from '@/core/nav/bookRecord'
import { trackEvent } from '@/core/telemetry/telemetry'
import { useMissingBooks } from '@/library/data/missingBooks'
import { MissingBooks } from '@/library/MissingBooks'
import { SearchField } from '@/ui/controls/SearchField'
import { SegmentedControl } from '@/ui/controls/SegmentedControl'
import { StudyDrawer } from '@/ui/sheet/StudyDrawer'
import { useLastShown } from '@/ui/sheet/useLastShown'
import { useOpeningKey } from '@/ui/sheet/useOpeningKey'
import { Badge } from '@/ui/surfaces/Badge'
import { ScrollColumn } from '@/ui/surfaces/ScrollColumn'
import { SheetHeader } from '@/ui/surfaces/SheetHeader'
import { showToast, toastPresets } from '@/ui/toast/toast'
import { bookShortTitle } from '../store/bookLookup'
import { useShelfStore } from '../store/shelf'
import { ExploreBookList } from './ExploreBookList'
import { bookMatches } from './pickerLists'
import { ShelfBookList } from './ShelfBookList'

interface BookPickerSheetProps {
  open: boolean
  books: readonly BookRecord[]
  currentBookId?: string | null
  /** Turns the sheet into a plain list of the given books, of which several can be chosen. */
  selectedIds?: readonly string[]
  onSelect: (book: BookRecord) => void
  title?: string
  description?: string
  layer?: number
  /** Shown when a search of the shelf finds nothing. */
  emptyLabel?: string
  /** Replaces the second line of a row when it returns a text. */
  describe?: (book: BookRecord) => string | null | undefined
  /** Leads to the library from the end of the explore tab. */
  onAddBook?: () => void
  closeOnSelect?: boolean
  onClose: () => void
}

/** Picks a book from the student's shelf, or from the catalogue, which also puts it on the shelf. */
export function BookPickerSheet(props: BookPickerSheetProps) {
  const { open, title = 'انتخاب کتاب', description, layer = 200, onClose } = props
  const shown = useLastShown(open ? props : null)
  const opening = useOpeningKey(open)
  return (
    <StudyDrawer open={open} onOpenChange={next => !next && onClose()} title={title} layer={layer} maxHeight="86%">
      <SheetHeader title={title} subtitle={description} onClose={onClose} />
      {shown && <PickerBody key={opening} {...shown} />}
    </StudyDrawer>
  )
}

function PickerBody(props: BookPickerSheetProps) {
  const { books, currentBookId, selectedIds, onSelect, emptyLabel, describe, closeOnSelect = true, onClose } = props
  // The caller's new choice arrives after the sheet has closed, but the check should move while it slides away.
  const [pickedId, setPickedId] = useState<string | null>(null)

  function pick(book: BookRecord) {
    if (closeOnSelect) setPickedId(book.id)
    onSelect(book)
    if (closeOnSelect) onClose()
  }

  if (!selectedIds) return <PickerTabs {...props} currentBookId={pickedId ?? currentBookId} onSelect={pick} />
  return (
    <ScrollColumn className="px-3">
      <ShelfBookList
        books={books}
        selectedIds={selectedIds}
        emptyLabel={emptyLabel}
        describe={describe}
        onSelect={pick}
      />
    </ScrollColumn>
  )
}

type PickerTab = 'shelf' | 'explore'

function PickerTabs({ books, currentBookId, onSelect, emptyLabel, describe, onAddBook }: BookPickerSheetProps) {
  const shelfIds = useShelfStore(shelf => shelf.ids)
  const addToShelf = useShelfStore(shelf => shelf.add)
  const others = books.filter(book => !shelfIds.includes(book.id))
  const shelved = books.length - others.length
  // The books may still be loading when the sheet opens, so only the student's own choice is kept.
  const [chosenTab, setChosenTab] = useState<PickerTab | null>(null)
  const tab = chosenTab ?? (shelved > 0 || currentBookId ? 'shelf' : 'explore')
  const [query, setQuery] = useState('')
  const missing = useMissingBooks()
  const isMissing = tab === 'shelf' ? missing.ownBooks && !shelved : missing.catalogue

  function switchTab(next: PickerTab) {
    if (next === 'explore' && tab !== next) trackEvent('book_picker_explore')
    setChosenTab(next)
  }

  function take(book: BookRecord) {
    // The first book on the shelf would otherwise switch the tab under the student's finger.
    setChosenTab(tab)
    if (!shelfIds.includes(book.id)) {
      addToShelf(book.id)
      trackEvent('shelf_add')
      trackEvent('book_picker_take')
      showToast('به قفسه‌ات اضافه شد', { ...toastPresets.book, description: bookShortTitle(book) })
    }
    onSelect(book)
  }

  const shelfLabel = (
    <span className="inline-flex items-center gap-1.5">
      قفسهٔ من
      {shelved > 0 && <Badge className="py-0">{toPersianDigits(shelved)}</Badge>}
    </span>
  )
  const list = { books, currentBookId, query, describe }
  return (
    <>
      <div className="flex shrink-0 flex-col gap-2.5 px-4.5 pb-2">
        <SegmentedControl<PickerTab>
          aria-label="کتاب‌ها"
          tone="brand"
          segments={[
            { value: 'shelf', label: shelfLabel },
            { value: 'explore', label: 'کاوش' },
          ]}
          value={tab}
          onChange={switchTab}
        />
        <SearchField
          value={query}
          onChange={setQuery}
          placeholder={tab === 'shelf' ? 'جست‌وجو تو قفسه‌ات…' : 'اسم کتاب یا درس…'}
        />
      </div>
      {/* The height is fixed so that the search field stays in place when the tab or the search changes. A sheet fades
          the top of an `overflow-y-auto` area once it is scrolled, which would hide the sticky headings. */}
      <div
        key={tab}
        className="no-scrollbar h-[min(56dvh,460px)] min-h-0 overflow-y-scroll overscroll-contain px-3 pb-5"
      >
        {isMissing ? (
          <MissingBooks />
        ) : tab === 'shelf' ? (
          <ShelfBookList
            {...list}
            emptyLabel={emptyLabel}
            onExplore={() => switchTab('explore')}
            exploreMatches={query.trim() ? others.filter(book => bookMatches(book, query)).length : 0}
            onSelect={onSelect}
          />
        ) : (
          <ExploreBookList {...list} onPick={take} onLibrary={onAddBook} />
        )}
      </div>
    </>
  )
}
