/*
 * Connects an open document to the tools around it. The reducer holds the chosen tool, its style
 * and the status text. The controller takes these and runs the document, while the page layers
 * report gestures back through callbacks made here. The workspace receives both and draws the
 * frame around the pages. Side effects also start here: stored marks, studied pages and the page
 * reported on leaving.
 */
import { useEffect, useEffectEvent, useReducer } from 'react'
import { trackEvent } from '@/core/telemetry/telemetry'
import { useLatestCallback } from '@/ui/activity/useLatestCallback'
import { copyText } from '@/ui/device/share'
import { useScreenSeen } from '@/ui/env/screenActive'
import { useScreenCovered } from '@/ui/sheet/screenCover'
import { useCapture } from './capture/useCapture'
import { annotationSurface } from './kit/marks/annotationSurface'
import type { OpenPdf } from './kit/openPdf'
import { PageLayers } from './kit/pages/PageLayers'
import { useReaderController } from './kit/useReaderController'
import { startAnnotationBridge } from './marks/annotationBridge'
import type { ReaderNotesProps } from './notes/ReaderNotesHost'
import type { ReaderScreenProps } from './readerProps'
import { initialReaderState, readerReducer } from './state/readerState'
import { ReaderWorkspace } from './workspace/ReaderWorkspace'

const studiedAfterMs = 4000

interface ReaderShellProps extends ReaderScreenProps, ReaderNotesProps {
  pdf: OpenPdf
  /** Called with the current page when the document closes. */
  onLeavePage?: (page: number) => void
}

/** What the student works in once a document is open. */
export function ReaderShell(props: ReaderShellProps) {
  const { pdf, book, resourceId, initialPage, jumpKey, isBookFile, notes, onOpenNote } = props
  const [state, dispatch] = useReducer(readerReducer, null, initialReaderState)
  const { tool, color, fill, strokeWidth, fontSize } = state
  // Messages for the student go through the reducer as the status, so a later one replaces an
  // earlier one.
  const say = (status: string) => dispatch({ type: 'setStatus', status })

  // Comes before the controller, which needs takeCapture as its capture callback.
  const { capture, awaitCapture, takeCapture, clearCapture } = useCapture(dispatch)
  const controller = useReaderController(pdf, {
    tool,
    style: { color, fill, strokeWidth, fontSize },
    initialPage,
    jumpKey,
    onCapture: takeCapture,
    onErased: () => say('نشانه پاک شد.'),
  })
  useStudiedPages(controller.shownPages, props.onPageStudied)
  // The callback keeps its identity but reads the page of the latest render. The effect below
  // returns it as its cleanup, so it runs when the shell unmounts and not on each page change.
  const leavePage = useLatestCallback(() => props.onLeavePage?.(controller.page))
  useEffect(() => leavePage, [leavePage])
  useEffect(() => trackEvent('reader_loaded'), [])
  // Starts anew when the document, book or resource changes, so that marks are stored under the
  // ids now open. The last argument tells the student when a mark could not be saved.
  useEffect(
    () =>
      startAnnotationBridge(annotationSurface(pdf), { bookId: book.id, resourceId }, () =>
        dispatch({ type: 'setStatus', status: 'نشانه ذخیره نشد؛ شاید حافظهٔ گوشی پر شده باشه.' }),
      ),
    [pdf, book.id, resourceId],
  )

  // These reach every page, so they keep their identity while the student scrolls.
  const commitCapture = useLatestCallback(awaitCapture)
  const markSelection = useLatestCallback(controller.markSelection)
  const deleteSelected = useLatestCallback(controller.deleteSelected)
  // Without text the clipboard isn't touched, and the student sees the same message as for a
  // failed copy.
  const copySelection = useLatestCallback(async () => {
    const text = await controller.readSelection()
    say(text && (await copyText(text)) ? 'متن کپی شد.' : 'متن کپی نشد.')
  })
  // The page is taken before the wait, because the selection or the current page may change while
  // the text is read. Without a page for the selection, the current page is used.
  const askAboutSelection = useLatestCallback(async () => {
    const page = controller.selectionPage() ?? controller.page
    const text = await controller.readSelection()
    if (text) props.onAskAboutText?.(text, page)
  })
  // Serves both a spot chosen on a page and the workspace's own action, which passes the current
  // page and a fixed position. The note takes the colour chosen at that moment.
  const placeNote = useLatestCallback((page: number, x: number, y: number) => {
    onOpenNote(notes.create(page, x, y, color))
    dispatch({ type: 'resetTool' })
  })
  const moveNote = useLatestCallback((id: string, x: number, y: number) => notes.update(id, { x, y }))

  // Put after the spread controller in the workspace's props, so it replaces the controller's own
  // method and adds the message.
  function removeAnnotation(id: string) {
    controller.removeAnnotation(id)
    say('یادداشت حذف شد.')
  }

  return (
    <ReaderWorkspace
      {...props}
      state={state}
      dispatch={dispatch}
      pages={{ ...controller, removeAnnotation }}
      capture={capture}
      onClearCapture={clearCapture}
      onPlaceNoteHere={() => placeNote(controller.page, 0.5, 0.35)}
      body={
        <PageLayers
          pdf={pdf}
          view={controller.view}
          tool={tool}
          onCaptureCommit={commitCapture}
          onMarkSelection={markSelection}
          onCopySelection={copySelection}
          onAskAboutSelection={props.onAskAboutText ? askAboutSelection : undefined}
          notesOnPage={isBookFile ? notes.onPage : undefined}
          onPlaceNote={placeNote}
          onOpenNote={onOpenNote}
          onMoveNote={moveNote}
          selectedTool={controller.selectedMark?.tool}
          onDeleteSelected={deleteSelected}
        />
      }
    />
  )
}

/** Reports the pages that the student sees for a while. What a sheet covers isn't read. */
function useStudiedPages(shownPages: number[], onPageStudied?: (page: number) => void) {
  const isCovered = useScreenCovered()
  const isSeen = useScreenSeen() && !isCovered
  // An effect event sees the latest pages and callback without being a dependency, so a new
  // callback from the host doesn't restart the timer.
  const report = useEffectEvent(() => {
    for (const page of shownPages) onPageStudied?.(page)
  })
  // Joined to a string because a new array with the same pages would count as a change: [3, 4]
  // stays "3,4" between renders.
  const shown = shownPages.join()
  // The timer starts over when the pages change or the screen comes back into view. Going from
  // pages 3 and 4 to 4 and 5 after three seconds reports nothing yet, and page 4 has to wait the
  // full four seconds again.
  useEffect(() => {
    if (!isSeen) return
    const timer = setTimeout(() => report(), studiedAfterMs)
    return () => clearTimeout(timer)
  }, [shown, isSeen])
}
