/*
 * Lets the student move to another book, volume, chapter or goftar from the reader. The kind
 * decides what is open: a book is picked in the book picker, the other three in a drawer whose
 * rows come from switcherSections, filtered by the search text. A picked row travels from Row
 * through SectionList to pick, which reports the place and then closes the drawer. The search text
 * lives in the outer component, so it has to be cleared on closing.
 */
import { useLayoutEffect, useRef, useState } from 'react'
import { BookPickerSheet } from '@/books/picker/BookPickerSheet'
import { pickerRowLook } from '@/books/picker/pickerLook'
import { toPersianDigits } from '@/core/format/persian'
import type { BookRecord } from '@/core/nav/bookRecord'
import { SearchField } from '@/ui/controls/SearchField'
import { Icon } from '@/ui/icons/Icon'
import { StudyDrawer } from '@/ui/sheet/StudyDrawer'
import { useLastShown } from '@/ui/sheet/useLastShown'
import { centreInFrame } from '@/ui/surfaces/centreInFrame'
import { ListNote } from '@/ui/surfaces/ListNote'
import { ScrollColumn } from '@/ui/surfaces/ScrollColumn'
import { SheetHeader } from '@/ui/surfaces/SheetHeader'
import { usePrintedPages } from '../state/printedPages'
import type { SwitcherKind } from '../toolbar/ReaderTopBar'
import { type SwitcherPlace, type SwitcherRow, switcherSections } from './switcherSections'

const titles = { volume: 'رفتن به جلد', chapter: 'رفتن به فصل', goftar: 'رفتن به گفتار' }
/**
 * There is no entry for volumes, because the drawer shows no search field for them.
 */
const searchLabels = { chapter: 'جست‌وجوی فصل…', goftar: 'جست‌وجوی گفتار…' }

interface BookSwitcherSheetProps extends SwitcherPlace {
  /** The switcher is closed while this is null. */
  kind: SwitcherKind | null
  /**
   * These feed the book picker. The drawer's rows are built from the place props instead.
   */
  books: BookRecord[]
  onSelectBook: (book: BookRecord) => void
  /** A volume is picked without a page. */
  onSelectPlace: (page: number | null, volumeId: string | null) => void
  onClose: () => void
}

export function BookSwitcherSheet({
  kind,
  books,
  onSelectBook,
  onSelectPlace,
  onClose,
  ...place
}: BookSwitcherSheetProps) {
  const numbering = usePrintedPages()
  const [query, setQuery] = useState('')
  // This is null both when the switcher is closed and when the book picker is open, so the drawer
  // and the picker are never open together.
  const listKind = kind === 'book' ? null : kind
  // The drawer's title and rows need a kind even while listKind is null, so there is a fallback
  // for when no list has been shown.
  const shownKind = useLastShown(listKind) ?? 'chapter'

  function close() {
    // The component stays mounted while its kind is null, so text left here would filter the next
    // list that opens, even one of another kind.
    setQuery('')
    onClose()
  }

  // The row's page may be null, as it is for a volume, and is passed on as it stands.
  function pick({ page, volumeId }: SwitcherRow) {
    onSelectPlace(page, volumeId)
    close()
  }

  return (
    <>
      <BookPickerSheet
        open={kind === 'book'}
        books={books}
        currentBookId={place.book.id}
        onSelect={onSelectBook}
        onClose={close}
      />
      <StudyDrawer
        open={listKind !== null}
        onOpenChange={next => !next && close()}
        title={titles[shownKind]}
        layer={200}
        maxHeight="82%"
      >
        <SheetHeader title={titles[shownKind]} onClose={close} />
        {shownKind !== 'volume' && (
          <SearchField
            value={query}
            onChange={setQuery}
            placeholder={searchLabels[shownKind]}
            className="mx-3 mb-2 shrink-0"
          />
        )}
        <SectionList sections={switcherSections(shownKind, place, numbering, query)} onPick={pick} />
      </StudyDrawer>
    </>
  )
}

interface SectionListProps {
  sections: ReturnType<typeof switcherSections>
  onPick: (row: SwitcherRow) => void
}

/**
 * Each section takes the id of its first row as its key, so these ids have to differ between
 * sections. The heading is optional, and a list without sections shows a note instead.
 */
function SectionList({ sections, onPick }: SectionListProps) {
  return (
    <ScrollColumn className="gap-3 px-3">
      {sections.length === 0 && <ListNote>چیزی پیدا نشد.</ListNote>}
      {sections.map(({ heading, rows }) => (
        <section key={rows[0]?.id} className="flex flex-col gap-1">
          {heading && <h3 className="px-3 py-1 font-extrabold text-[12px] text-mut">{heading}</h3>}
          {rows.map(row => (
            <Row key={row.id} row={row} onPress={() => onPick(row)} />
          ))}
        </section>
      ))}
    </ScrollColumn>
  )
}

/**
 * The number badge is left out only when the number is undefined, so a 0 would still be shown.
 */
function Row({ row: { number, title, line, isCurrent }, onPress }: { row: SwitcherRow; onPress: () => void }) {
  const button = useRef<HTMLButtonElement>(null)
  // A layout effect runs before the browser paints, so the list appears with the current row
  // already in view. It runs again if another row becomes the current one.
  useLayoutEffect(() => {
    if (isCurrent) centreInFrame(button.current)
  }, [isCurrent])
  return (
    <button
      ref={button}
      type="button"
      aria-current={isCurrent || undefined}
      onClick={onPress}
      className={`press-98 flex min-h-13 items-center gap-3 rounded-vm-md px-3 py-2 text-start ${pickerRowLook(isCurrent)}`}
    >
      {number !== undefined && (
        <span className="grid size-8 shrink-0 place-items-center rounded-vm-sm bg-ink/7 font-black text-[13px] text-ink">
          <span className="label-middle">{toPersianDigits(number)}</span>
        </span>
      )}
      <span className="min-w-0 flex-1">
        <span className="block font-bold text-[13.5px] text-ink">{title}</span>
        <span className="block text-[11.5px] text-mut">{line}</span>
      </span>
      {isCurrent && <Icon name="check" size={18} strokeWidth={2.6} className="shrink-0 text-brand-text" />}
    </button>
  )
}
