import { AnnotationLayer, type HandleProps } from '@embedpdf/plugin-annotation/react'
import { GlobalPointerProvider, PagePointerProvider } from '@embedpdf/plugin-interaction-manager/react'
import { Rotate } from '@embedpdf/plugin-rotate/react'
import { Scroller } from '@embedpdf/plugin-scroll/react'
import { SearchLayer } from '@embedpdf/plugin-search/react'
import { SelectionLayer } from '@embedpdf/plugin-selection/react'
import { Viewport } from '@embedpdf/plugin-viewport/react'
import { ZoomGestureWrapper } from '@embedpdf/plugin-zoom/react'
import { memo, useLayoutEffect, useRef, useState } from 'react'
import { useStore } from 'zustand'
import { useCanHover } from '@/ui/env/signals'
import { MarkDeleteButton } from '../../menus/MarkDeleteButton'
import { SelectionBar } from '../../menus/SelectionBar'
import { NotePins } from '../../notes/NotePins'
import type { StudyNote } from '../../notes/store/studyNote'
import { usePrintedPages } from '../../state/printedPages'
import { getReaderTool, type ReaderToolId, type StyledToolId, type TextToolId } from '../../state/readerTools'
import { keepTypedText } from '../marks/annotationSurface'
import type { OpenPdf } from '../openPdf'
import type { ReaderController } from '../useReaderController'
import type { PageZoom } from '../view/pageZoom'
import { useStageGestures } from '../view/useStageGestures'
import { CaptureMarquee } from './CaptureMarquee'
import { PagePicture } from './PagePicture'
import { PageTiles } from './PageTiles'
import styles from './pageLayers.module.css'

/** Every page is drawn again when one of these changes, so the callbacks should keep their identity. */
interface PageLayersProps {
  pdf: OpenPdf
  view: ReaderController['view']
  tool: ReaderToolId
  onCaptureCommit: () => void
  onMarkSelection: (tool: TextToolId) => void
  onCopySelection: () => void
  onAskAboutSelection?: () => void
  /** It is absent for a file that takes no page notes. */
  notesOnPage?: (page: number) => StudyNote[]
  onPlaceNote: (page: number, x: number, y: number) => void
  onOpenNote: (id: string) => void
  onMoveNote: (id: string, x: number, y: number) => void
  /** The tool of the selected mark, while exactly one is selected. */
  selectedTool?: StyledToolId
  onDeleteSelected: () => void
}

/** The whole scrolling document. */
export function PageLayers(props: PageLayersProps) {
  const { pdf, view } = props
  const stage = useRef<HTMLDivElement>(null)
  useStageGestures(stage, pdf, view.pages, view.zoom)
  return (
    <div ref={stage} data-pdf={pdf.id} className="absolute inset-0 isolate">
      <GlobalPointerProvider documentId={pdf.id}>
        {/*
          From right to left, scroll offsets are negative, and a pinch would land half a page off. The stage takes the
          focus, so that the arrow keys can scroll it.
        */}
        <Viewport documentId={pdf.id} dir="ltr" data-pages="" tabIndex={0} className={styles.stage}>
          <ZoomGestureWrapper documentId={pdf.id} enableWheel={false} className="pb-16">
            <Scroller documentId={pdf.id} renderPage={({ pageIndex }) => <Page {...props} pageIndex={pageIndex} />} />
          </ZoomGestureWrapper>
        </Viewport>
      </GlobalPointerProvider>
    </div>
  )
}

type PageProps = PageLayersProps & { pageIndex: number }

// The scroller renders its pages on every scroll event.
const Page = memo(function Page(props: PageProps) {
  const { pdf, view, pageIndex, notesOnPage } = props
  const place = { documentId: pdf.id, pageIndex }
  const page = pageIndex + 1
  const label = usePrintedPages().label(page, '')
  return (
    <>
      <Rotate {...place}>
        <PagePointerProvider {...place} data-page={page} className={styles.page}>
          <PrintedLayers {...props} />
          {/* The layer remembers a text box that was edited, and would spend the next tool's first press on leaving it. */}
          <MarksLayer key={props.tool} {...props} />
          {props.tool === 'snapshot' && (
            <CaptureMarquee pdf={pdf} zoom={view.zoom} pageIndex={pageIndex} onCommit={props.onCaptureCommit} />
          )}
        </PagePointerProvider>
      </Rotate>
      {/* These two lie outside the rotation, so that they are upright on a rotated page too. */}
      {notesOnPage && (
        <NotePins
          notes={notesOnPage(page)}
          placing={props.tool === 'note'}
          onPlace={(x, y) => props.onPlaceNote(page, x, y)}
          onOpen={props.onOpenNote}
          onMove={props.onMoveNote}
        />
      )}
      {label && (
        <span className="pointer-events-none absolute right-1.5 bottom-1.5 rounded-full bg-black/45 px-2 font-bold text-[10.5px] text-white leading-[1.8]">
          {label}
        </span>
      )}
    </>
  )
})

/** Returns whether the scrolling has paused since the page appeared. A page that only flies past is just a picture. */
function useHasRested(zoom: PageZoom) {
  const isStill = useStore(zoom.store, state => state.isStill)
  const [hasRested, setHasRested] = useState(isStill)
  if (isStill && !hasRested) setHasRested(true)
  return hasRested
}

/** The page's picture and its text. */
function PrintedLayers({ pdf, view, pageIndex, onMarkSelection, onCopySelection, onAskAboutSelection }: PageProps) {
  const place = { documentId: pdf.id, pageIndex }
  const pictureScale = useStore(view.zoom.store, state => state.pictureScale)
  const isStill = useStore(view.zoom.store, state => state.isStill)
  const hasRested = useHasRested(view.zoom)
  return (
    <>
      <PagePicture
        pdf={pdf}
        pageIndex={pageIndex}
        scale={pictureScale}
        className="pointer-events-none absolute size-full"
      />
      <PageTiles pdf={pdf} pageIndex={pageIndex} pictureScale={pictureScale} isStill={isStill} />
      {hasRested && (
        <>
          <SearchLayer {...place} highlightColor="#fde68a" activeHighlightColor="#fb923c" />
          <SelectionLayer
            {...place}
            textStyle={{ background: '#b5dcff' }}
            selectionMenu={({ menuWrapperProps, placement }) => (
              <SelectionBar
                wrapperProps={menuWrapperProps}
                above={placement.suggestTop}
                onMark={onMarkSelection}
                onCopy={onCopySelection}
                onAskAI={onAskAboutSelection}
              />
            )}
          />
        </>
      )}
    </>
  )
}

/** A handle is large enough for a finger, but only a small dot of it shows, so that it doesn't hide a small mark. */
function renderHandle({ key, backgroundColor, style, ...handlers }: HandleProps) {
  const background = `radial-gradient(circle, #fff 3px, ${backgroundColor} 3.5px 5.5px, transparent 6px)`
  return <div key={key} {...handlers} data-handle={key} style={{ ...style, background }} />
}

function MarksLayer({ pdf, view, pageIndex, tool, selectedTool, onDeleteSelected }: PageProps) {
  const handles = { size: useCanHover() ? 14 : 26, component: renderHandle }
  const isWriting = getReaderTool(tool).group === 'draw'
  const hasRested = useHasRested(view.zoom)
  const [hasMarks] = useState(() => pdf.annotations.getAnnotations({ pageIndex }).length > 0)
  useLayoutEffect(() => () => keepTypedText(pdf, pageIndex), [pdf, pageIndex])
  if (!hasRested && !hasMarks) return null
  return (
    <AnnotationLayer
      documentId={pdf.id}
      pageIndex={pageIndex}
      data-marks=""
      className={isWriting && !selectedTool ? styles.writing : undefined}
      resizeUI={handles}
      vertexUI={handles}
      // A swipe that begins on a mark selects it. The browser cancels the press when it starts to scroll.
      onPointerCancelCapture={() => pdf.annotations.deselectAnnotation()}
      selectionMenu={({ selected, menuWrapperProps }) =>
        selected &&
        selectedTool && (
          <MarkDeleteButton
            wrapperProps={menuWrapperProps}
            besideRotate={!getReaderTool(selectedTool).needsText}
            onDelete={onDeleteSelected}
          />
        )
      }
    />
  )
}
