/*
 * Runs the normal reader workspace without a PDF, over drawn pages that carry only a number and a
 * chapter title. The reader state and the page number live here, while the zoom, marks and history
 * that the workspace expects are fixed values and empty functions. Turning a page changes the
 * local number, which then finds the chapter in the book's outline.
 */
import { useReducer, useState } from 'react'
import { clamp } from '@/core/clamp'
import { toPersianDigits } from '@/core/format/persian'
import { Icon } from '@/ui/icons/Icon'
import { StatusCard } from '../load/StatusCard'
import type { ReaderNotesProps } from '../notes/ReaderNotesHost'
import type { ReaderScreenProps } from '../readerProps'
import { buildReaderOutline, locateInOutline } from '../state/readerOutline'
import { initialReaderState, readerReducer } from '../state/readerState'
import { ReaderWorkspace } from './ReaderWorkspace'
import type { WorkspacePages } from './workspaceProps'

/**
 * Used both as the count shown by the workspace and as the upper limit in `goToPage`; the two have
 * to stay equal.
 */
const totalPages = 40
const nothing = () => {}

/** The sample pages can't be zoomed, paired or marked. */
const fixedPages = {
  totalPages,
  spreadGrouping: 'none',
  setSpreadGrouping: null,
  zoomPercent: 100,
  zoomIn: nothing,
  zoomOut: nothing,
  fitWidth: nothing,
  fitPage: nothing,
  annotations: [],
  removeAnnotation: nothing,
  canUndo: false,
  canRedo: false,
  undo: nothing,
  redo: nothing,
} satisfies Partial<WorkspacePages>

/** Shows the workspace over sample pages, for a book that has no file yet. */
export function ReaderPlaceholder(props: ReaderScreenProps & ReaderNotesProps) {
  const { book, chapters, openVolume } = props
  const [state, dispatch] = useReducer(readerReducer, null, initialReaderState)
  const [page, setPage] = useState(1)
  // All page changes pass through here, turns included, so the number stays within 1 to 40:
  // turning on from page 40 asks for 41 and stays at 40.
  const goToPage = (wanted: number) => setPage(clamp(wanted, 1, totalPages))
  const { chapter } = locateInOutline(buildReaderOutline(book, chapters), page, openVolume?.resourceId)
  // The spread comes first so that the values after it win over anything of the same name in
  // `props`.
  return (
    <ReaderWorkspace
      {...props}
      state={state}
      dispatch={dispatch}
      pdf={null}
      pages={{ ...fixedPages, page, shownPages: [page], goToPage, turn: direction => goToPage(page + direction) }}
      capture={null}
      onClearCapture={nothing}
      body={
        <div className="flex size-full flex-col items-center gap-3 overflow-y-auto p-3 pb-20 *:shrink-0">
          <BookFileNotReady title={book.title} />
          <PlaceholderPage page={page} chapterTitle={chapter?.title} />
        </div>
      }
    />
  )
}

function BookFileNotReady({ title }: { title: string }) {
  return (
    <StatusCard
      tone="gold"
      icon={<Icon name="clock" size={24} />}
      title="فایل این کتاب هنوز آماده نیست"
      description={`نسخهٔ PDF «${title}» هنوز بارگذاری نشده؛ فعلاً می‌توانی محیط مطالعه را ببینی و ابزارها را امتحان کنی.`}
    />
  )
}

/**
 * Hidden from screen readers, since the bars are mere decoration. Without a chapter at this page,
 * the heading says that it is a sample.
 */
function PlaceholderPage({ page, chapterTitle }: { page: number; chapterTitle?: string }) {
  return (
    <div
      aria-hidden="true"
      className="flex aspect-[1/1.414] w-90 max-w-full flex-col gap-2 bg-paper p-7 text-black/75 shadow-vm-card"
    >
      <span className="text-[11px] text-black/45">{chapterTitle ?? 'نمونهٔ نمایشی'}</span>
      <b className="font-black text-[18px]">صفحهٔ {toPersianDigits(page)}</b>
      <TextBars widths={[68, 75, 82, 89, 96, 73, 80, 87, 94, 71, 78, 85, 92, 69]} />
      <span className="my-1 flex-1 rounded-vm-sm border border-black/20 border-dashed" />
      <TextBars widths={[60, 78, 61, 79, 62]} />
    </div>
  )
}

/**
 * Returns the bars without a wrapper, so they become direct children of the page's column and get
 * its gap. The numbers are percentages of the column's width. The index can serve as key because
 * the lists are constant.
 */
const TextBars = ({ widths }: { widths: number[] }) =>
  widths.map((width, line) => (
    <span key={line} className="h-1.5 rounded-full bg-black/10" style={{ width: `${width}%` }} />
  ))
