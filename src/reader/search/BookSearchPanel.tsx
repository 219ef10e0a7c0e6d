/*
 * Searches the text of the open book and keeps one query alive across two views, a sheet with the
 * field and the hits, and a chip over the page. The typed text becomes the query, usePdfSearch
 * supplies the hits and the active index, and moves by Enter, by a picked row or by the chip all
 * pass through goToHit. Both views read the same state, so the chip goes on from where the sheet
 * stopped. Without an open PDF there is only the sheet, with a note in it.
 */
import { type ReactNode, type RefObject, useRef, useState } from 'react'
import { toPersianDigits } from '@/core/format/persian'
import { SearchField } from '@/ui/controls/SearchField'
import { AnimatePresence } from '@/ui/motion/m'
import { StudyDrawer } from '@/ui/sheet/StudyDrawer'
import { ListNote } from '@/ui/surfaces/ListNote'
import { SheetHeader } from '@/ui/surfaces/SheetHeader'
import type { PageArea } from '../capture/toPageCapture'
import type { OpenPdf } from '../kit/openPdf'
import { usePdfSearch } from '../kit/usePdfSearch'
import { SearchChip } from './SearchChip'
import { SearchHits, searchingText } from './SearchHits'

const shortestQuery = 2

interface BookSearchPanelProps {
  pdf: OpenPdf | null
  open: boolean
  chipHidden: boolean
  /** Returns a short name of the lesson that holds a page. */
  placeOf: (page: number) => string | undefined
  onJumpTo: (page: number, area?: PageArea) => void
  onOpen: () => void
  onClose: () => void
}

/**
 * The search lives in a component of its own because its hook needs a document, and a hook can't
 * be called conditionally. If `pdf` becomes null again, BookSearch unmounts and the typed query is
 * lost.
 */
export function BookSearchPanel({ pdf, ...props }: BookSearchPanelProps) {
  if (pdf) return <BookSearch pdf={pdf} {...props} />
  return (
    <BookSearchSheet open={props.open} onClose={props.onClose}>
      <ListNote>فایل این کتاب هنوز آماده نیست، پس متنی برای جست‌وجو وجود ندارد.</ListNote>
    </BookSearchSheet>
  )
}

/** The query and its hits outlive the sheet. While it is closed, a chip on the page steps through them. */
function BookSearch({
  pdf,
  open,
  chipHidden,
  placeOf,
  onJumpTo,
  onOpen,
  onClose,
}: BookSearchPanelProps & { pdf: OpenPdf }) {
  const field = useRef<HTMLInputElement>(null)
  const [typed, setTyped] = useState('')
  // The length is checked after trimming, so a single letter between spaces counts as no query,
  // while two letters between spaces are searched without the spaces.
  const query = typed.trim().length < shortestQuery ? '' : typed.trim()
  const { hits, activeIndex, isSearching, activate } = usePdfSearch(pdf, query)
  const hasHits = query !== '' && hits.length > 0
  const position = toPersianDigits(activeIndex + 1)
  const count = toPersianDigits(hits.length)

  function goToHit(index: number) {
    // Hits count pages from 0 and the reader counts from 1, so a hit with pageIndex 6 jumps to
    // page 7. If no hit comes back, the page stays where it is.
    const hit = activate(index)
    if (hit) onJumpTo(hit.pageIndex + 1, hit.rects[0])
  }

  function step(direction: 1 | -1) {
    // Adding the length keeps the remainder from going negative: with 5 hits, a step back from
    // index 0 gives (0 - 1 + 5) % 5 = 4, and a step on from 4 gives 0. Without hits the remainder
    // would be NaN, hence the guard.
    if (hasHits) goToHit((activeIndex + direction + hits.length) % hits.length)
  }

  function describeSearch() {
    if (!query) return 'کلمه‌ای از متن کتاب بنویس.'
    // Hits come before the running search in this order, so the count shows as soon as there is
    // one. The text for no results needs a search that has ended empty.
    if (hasHits) return `${count} نتیجه در کتاب`
    return isSearching ? searchingText : 'نتیجه‌ای پیدا نشد.'
  }

  // The key on SearchHits remounts the list for a new query, so its grown length starts afresh.
  // AnimatePresence stays mounted around the condition, which lets the chip animate out.
  return (
    <>
      <BookSearchSheet open={open} onClose={onClose} initialFocus={field}>
        <SearchField
          inputRef={field}
          value={typed}
          onChange={setTyped}
          onKeyDown={event => event.key === 'Enter' && step(event.shiftKey ? -1 : 1)}
          placeholder="مثلاً یاخته"
          label="جست‌وجو در متن کتاب"
          clearLabel="پاک کردن"
          className="mx-3 shrink-0"
        />
        <div className="flex justify-between px-4.5 py-2.5 text-[12px] text-mut">
          <span role="status">{describeSearch()}</span>
          {hasHits && <span className="font-bold">{`نتیجهٔ ${position} از ${count}`}</span>}
        </div>
        {query && (
          <SearchHits
            key={query}
            hits={hits}
            activeIndex={activeIndex}
            isSearching={isSearching}
            placeOf={placeOf}
            onPick={index => {
              // The query survives the closing, so the chip can take over from the sheet.
              goToHit(index)
              onClose()
            }}
          />
        )}
      </BookSearchSheet>
      <AnimatePresence>
        {hasHits && !open && !chipHidden && (
          <SearchChip
            query={query}
            position={`${position}/${count}`}
            onOpen={onOpen}
            onStep={step}
            onEnd={() => setTyped('')}
          />
        )}
      </AnimatePresence>
    </>
  )
}

interface BookSearchSheetProps {
  open: boolean
  initialFocus?: RefObject<HTMLElement | null>
  onClose: () => void
  children: ReactNode
}

/**
 * Only a request to close is passed on. Opening is up to the parent, through `open`.
 */
function BookSearchSheet({ open, initialFocus, onClose, children }: BookSearchSheetProps) {
  const title = 'جست‌وجو در کتاب'
  return (
    <StudyDrawer
      open={open}
      onOpenChange={next => !next && onClose()}
      title={title}
      layer={200}
      maxHeight="88%"
      virtualKeyboardAware
      initialFocus={initialFocus}
    >
      {/* The height is fixed, so that the field doesn't move while hits come and go. */}
      <div role="search" className="flex h-[80dvh] min-h-0 flex-col">
        <SheetHeader title={title} subtitle="در متن همهٔ صفحه‌ها" onClose={onClose} />
        {children}
      </div>
    </StudyDrawer>
  )
}
