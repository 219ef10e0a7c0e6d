/*
 * Lays out the reader round a `body` that the caller supplies, and connects the bars, panels and
 * sheets to it. The reducer state says which panels are open and which tool is in hand, `pages`
 * moves and zooms the document, and the callbacks in `props` lead out of the reader. The place in
 * the book is worked out anew on each render from the current page and the open volume, then
 * handed to the parts that show it. Immersive mode removes the bars and closes the panels without
 * touching their own flags.
 */
import { useRef, useState } from 'react'
import { bookShortTitle } from '@/books/store/bookLookup'
import { bookVolumes, findVolume, isMultiVolume } from '@/books/store/volumes'
import { ClipCoachHint } from '@/guides/path/ClipCoachHint'
import { coachAttr } from '@/ui/activity/coachTarget'
import { usePageBookmarks } from '../marks/usePageBookmarks'
import { BookSwitcherSheet } from '../panels/BookSwitcherSheet'
import { NotesPanel } from '../panels/NotesPanel'
import { OutlinePanel } from '../panels/OutlinePanel'
import { BookSearchPanel } from '../search/BookSearchPanel'
import { usePrintedPages } from '../state/printedPages'
import { buildReaderOutline, lessonNameAt, locateInOutline, spanPercent } from '../state/readerOutline'
import { newNoteColor } from '../state/readerState'
import { hasControls, type ReaderToolId } from '../state/readerTools'
import { ReaderPageBar } from '../toolbar/ReaderPageBar'
import { ReaderToolbar } from '../toolbar/ReaderToolbar'
import { ReaderTopBar, type SwitcherKind } from '../toolbar/ReaderTopBar'
import { readingPath } from '../toolbar/readingPath'
import { ToolOptions } from '../toolbar/ToolOptions'
import { ToolSheet } from '../toolbar/ToolSheet'
import { StageNotices } from './StageNotices'
import { StatusLine } from './StatusLine'
import { useReaderKeys } from './useReaderKeys'
import { useResumeOffer } from './useResumeOffer'
import { useWorkspaceLayout } from './useWorkspaceLayout'
import { openBookPage, WorkspaceCaptureSheet, WorkspaceNoteSheet } from './WorkspaceSheets'
import type { WorkspaceProps } from './workspaceProps'

const bookmarkTexts = {
  on: 'صفحه نشانک‌گذاری شد.',
  off: 'نشانک برداشته شد.',
  failed: 'نشانک ذخیره نشد؛ شاید حافظهٔ گوشی پر شده باشه.',
}

/** The frame round the pages: the bars, the panels and the sheets. */
export function ReaderWorkspace(props: WorkspaceProps) {
  // `page` counts the pages of the file. Printed numbers come from `numbering` below, and the two
  // may differ.
  const { book, state, dispatch, pdf, pages, notes, openVolume, isBookFile, ownFile } = props
  const { page, totalPages } = pages
  // Shared by the layout hook and the key handling, and attached to the outermost element, so that
  // element has to stay the one that wraps everything.
  const root = useRef<HTMLDivElement>(null)
  const numbering = usePrintedPages()
  const { docked, spread } = useWorkspaceLayout(root, props)
  // `furthest` feeds the progress in the top bar, while the crumbs are measured from the current
  // page. With 30 as the furthest of 40 pages and page 10 open, the bar is worked out from 30 and
  // the crumbs from 10.
  const { furthest, resumePage, dismissResume } = useResumeOffer(book.id, openVolume, page, props.onPageReached)
  const { bookmarks, toggle } = usePageBookmarks(book.id, props.resourceId)
  // Names the kind of switcher to show; null keeps the sheet closed.
  const [switcher, setSwitcher] = useState<SwitcherKind | null>(null)
  const [isToolSheetOpen, setIsToolSheetOpen] = useState(false)
  useReaderKeys(root, props)

  const volumeId = openVolume?.resourceId ?? null
  // Stays null for a book in one volume, which then has no volume crumb, and the outline panel
  // falls back to the book's short title.
  const volume = isMultiVolume(book) ? findVolume(book, volumeId) : null
  const outline = buildReaderOutline(book, props.chapters)
  // Another file's page numbers mean nothing in the book's outline, so there is no place for them.
  // Spreading the null into `readingPath` adds nothing, which leaves out the chapter and goftar
  // crumbs, and a new bookmark gets no title.
  const place = isBookFile ? locateInOutline(outline, page, volumeId) : null
  // The callback is optional. Without it the page counts as unread with a count of 0.
  const pageState = props.pageStateFor?.(page)
  // The options card and the page bar take turns at the bottom of the screen. This flag also hides
  // the search chip and drops the margin that lifts the coach hint above the page bar.
  const hasOptions = hasControls(state.tool)
  // Null for the user's own file, which tells the outline and notes panels that there is no book
  // to sync.
  const syncedBook = ownFile ? null : book.id

  // The status line calls this with an empty text once a message is over, which clears the state
  // for the next one.
  const say = (status: string) => dispatch({ type: 'setStatus', status })
  const zoom = (direction: 1 | -1) => (direction > 0 ? pages.zoomIn() : pages.zoomOut())
  // `page` here is the one passed in, not the current page, because the outline panel removes
  // bookmarks of other pages through the same function. The result picks the message, and a failed
  // save arrives as the result `failed`, so it is announced as well.
  const toggleBookmark = (page: number, label?: string) =>
    toggle(page, label).then(result => say(bookmarkTexts[result]))
  // The action flips the flag, so a close handler first checks that search is open. Otherwise a
  // close that comes twice would open it again. The sidebar and the notes panel are guarded in the
  // same way.
  const toggleSearch = () => dispatch({ type: 'toggleSearch' })

  // The toolbar, the tool sheet and the notes panel all choose tools through here, so the
  // exception for notes holds for each of them. In that case the note is created without a page
  // and opened at once, and the tool in hand stays as it was.
  function selectTool(tool: ReaderToolId) {
    // Only the textbook's pages take pins. In another file, the note is one on the whole book.
    if (tool === 'note' && !isBookFile) props.onOpenNote(notes.create(null, 0, 0, newNoteColor(state)))
    else dispatch({ type: 'setTool', tool })
  }

  // The panels stay mounted in immersive mode and merely get `open` as false. A sidebar that was
  // open therefore returns when the mode ends, as its flag was left alone. Optional callbacks are
  // wrapped only if they exist, so that the top bar and the toolbar receive undefined for a
  // missing one instead of a function that does nothing. The tutor is given the printed number of
  // the page, not the file's.
  return (
    <div ref={root} dir="rtl" data-tool={state.tool} className="absolute inset-0 flex flex-col overflow-clip bg-sunk">
      {!state.immersive && (
        <ReaderTopBar
          book={book}
          fileTitle={isBookFile ? null : props.sourceLabel}
          page={page}
          progress={spanPercent(furthest, 1, totalPages)}
          bookmarked={bookmarks.some(bookmark => bookmark.page === page)}
          crumbs={readingPath({ page, pageLabel: numbering.label(page), totalPages, volume, ...place })}
          round={props.roundForPage?.(page) ?? 1}
          pageRead={pageState?.read ?? false}
          pageReadCount={pageState?.count ?? 0}
          onToggleRead={props.onTogglePageRead && (() => props.onTogglePageRead?.(page))}
          onReadAgain={props.onReadPageAgain && (() => props.onReadPageAgain?.(page))}
          onToggleBookmark={() => toggleBookmark(page, (place?.goftar ?? place?.chapter)?.title)}
          onOpenPicker={setSwitcher}
          onBack={props.onClose}
        />
      )}

      <div className={`flex min-h-0 flex-1 ${state.immersive ? 'pt-(--study-safe-area-top)' : ''}`}>
        <OutlinePanel
          open={state.sidebarOpen && !state.immersive}
          docked={docked}
          tab={state.sidebarTab}
          pdf={pdf}
          bookTitle={volume?.label ?? bookShortTitle(book)}
          outline={outline}
          volumes={bookVolumes(book)}
          resourceId={volumeId}
          page={page}
          totalPages={totalPages}
          syncedBook={syncedBook}
          bookmarks={bookmarks}
          isRead={(page, volumeId) => props.pageStateFor?.(page, volumeId).read ?? false}
          onTab={tab => dispatch({ type: 'setSidebarTab', tab })}
          onJumpTo={pages.goToPage}
          onOpenPage={(page, volumeId) => openBookPage(props, page, volumeId)}
          onRemoveBookmark={toggleBookmark}
          onClose={() => state.sidebarOpen && dispatch({ type: 'toggleSidebar' })}
        />
        <div className="relative min-w-0 flex-1">
          <div data-reader-stage {...coachAttr('reader.page')} className="absolute inset-0">
            {props.body}
          </div>
          <StageNotices {...props} resumePage={resumePage} onDismissResume={dismissResume} />
          <BookSearchPanel
            pdf={pdf}
            open={state.searchOpen && !state.immersive}
            chipHidden={state.immersive || hasOptions}
            placeOf={page => lessonNameAt(outline, page, volumeId)}
            onJumpTo={pages.goToPage}
            onOpen={toggleSearch}
            onClose={() => state.searchOpen && toggleSearch()}
          />
          {!state.immersive && !hasOptions && (
            <ReaderPageBar
              page={page}
              totalPages={totalPages}
              disabled={!pdf}
              sidebarOpen={state.sidebarOpen}
              searchOpen={state.searchOpen}
              history={pages}
              spread={spread}
              onZoom={ownFile ? undefined : zoom}
              onTurn={pages.turn}
              onGoToPage={pages.goToPage}
              onFitWidth={pages.fitWidth}
              onFitPage={pages.fitPage}
              onToggleSidebar={() => dispatch({ type: 'toggleSidebar' })}
              onToggleSearch={toggleSearch}
              onToggleNotes={() => dispatch({ type: 'toggleNotes' })}
              onToggleImmersive={() => dispatch({ type: 'toggleImmersive' })}
            />
          )}
        </div>
        <NotesPanel
          open={state.notesOpen && !state.immersive}
          docked={docked}
          bookId={props.book.id}
          syncedBook={syncedBook}
          studyNotes={notes.notes}
          annotations={pages.annotations}
          onOpenNote={props.onOpenNote}
          onRemoveNote={notes.remove}
          onRemoveMark={pages.removeAnnotation}
          onJumpTo={pages.goToPage}
          onAdd={() => state.tool !== 'note' && selectTool('note')}
          onClose={() => state.notesOpen && dispatch({ type: 'toggleNotes' })}
        />
      </div>

      {!state.immersive && (
        <ReaderToolbar
          tool={state.tool}
          disabled={!pdf}
          ownFile={ownFile}
          zoomPercent={pages.zoomPercent}
          onZoom={zoom}
          onSelectTool={selectTool}
          onOpenToolSheet={() => setIsToolSheetOpen(true)}
          onOpenAI={props.onOpenAI && (() => props.onOpenAI?.(numbering.printed(page)))}
        >
          {/* Without an options card, the page bar is here, and the hint goes above it. */}
          <div className={`max-w-full *:pointer-events-auto ${hasOptions ? '' : 'mb-14'}`}>
            <ClipCoachHint cropping={state.tool === 'snapshot'} />
          </div>
          <ToolOptions state={state} dispatch={dispatch} history={pages} onPlaceHere={props.onPlaceNoteHere} />
        </ReaderToolbar>
      )}

      <StatusLine status={state.status} isLow={state.immersive} onOver={() => say('')} />
      <ToolSheet
        open={isToolSheetOpen}
        tool={state.tool}
        onSelect={selectTool}
        onClose={() => setIsToolSheetOpen(false)}
      />
      <BookSwitcherSheet
        kind={switcher}
        book={book}
        books={props.books}
        outline={outline}
        page={page}
        volumeId={volumeId}
        volumeOnDevice={props.volumeOnDevice}
        onSelectBook={other => other.id !== book.id && props.onSwitchBook?.(other)}
        onSelectPlace={(page, volumeId) => openBookPage(props, page, volumeId)}
        onClose={() => setSwitcher(null)}
      />
      <WorkspaceNoteSheet {...props} />
      <WorkspaceCaptureSheet {...props} />
    </div>
  )
}
