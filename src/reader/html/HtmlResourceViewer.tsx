import { useElementHeight, useElementWidth } from '@/ui/activity/useElementWidth'
import { IconButton } from '@/ui/controls/IconButton'
import { Icon } from '@/ui/icons/Icon'
import { Spinner } from '@/ui/indicators/Spinner'
import { CaptureSheet } from '../capture/CaptureSheet'
import type { PageCapture } from '../pageCapture'
import { HtmlCropOverlay } from './HtmlCropOverlay'
import { HtmlMarkMenu, HtmlSelectionMenu } from './HtmlMenus'
import { HtmlNotice } from './HtmlNotice'
import { HtmlViewerToolbar } from './HtmlViewerToolbar'
import { placeMenu } from './placeMenu'
import { type HtmlViewer, useHtmlViewer } from './useHtmlViewer'

interface HtmlResourceViewerProps {
  title: string
  sourceUrl: string | null
  /** Marks, the text size and the page's storage are kept under this id. Give the viewer the same as its key. */
  resourceId: string | null
  onClose: () => void
  /** Without a quote, the question is about the page as a whole. */
  onAsk?: (quote: string | null) => void
  onAskAI?: (image: PageCapture, pageNumber: number) => void
}

export function HtmlResourceViewer({ title, sourceUrl, resourceId, onClose, onAsk, onAskAI }: HtmlResourceViewerProps) {
  const { frameRef, ...viewer } = useHtmlViewer(sourceUrl, resourceId)
  const { frame, image } = viewer
  const [measureWidth, width] = useElementWidth()
  const [measureHeight, height] = useElementHeight()

  return (
    <div ref={measureWidth} dir="rtl" className="absolute inset-0 flex flex-col overflow-clip bg-bg">
      <Header title={title} frame={frame} onClose={onClose} />
      <div ref={measureHeight} className="relative isolate min-h-0 flex-1 overflow-clip bg-white">
        {frame.srcDoc !== null && (
          <iframe
            key={frame.frameKey}
            ref={frameRef}
            title={title}
            // Never add "allow-same-origin": it would hand the student's session to any page. The sandbox lets a
            // page load another site into its own frame, which is why index.html has a "frame-src" policy.
            sandbox="allow-scripts"
            allow=""
            referrerPolicy="no-referrer"
            srcDoc={frame.srcDoc}
            onLoad={frame.onLoad}
            className="size-full bg-white scheme-light"
          />
        )}
        {viewer.isOpening && <Opening />}
        {frame.failed && <Failure />}
        {viewer.tool === 'crop' && <HtmlCropOverlay busy={viewer.busy} onCrop={viewer.startCapture} />}
        <OpenMenu viewer={viewer} area={{ width: width || 375, height: height || 600 }} onAsk={onAsk} />
        <HtmlNotice notice={viewer.notice} onClose={viewer.closeNotice} />
      </div>
      <HtmlViewerToolbar
        tool={viewer.tool}
        scale={viewer.scale}
        disabled={frame.srcDoc === null}
        onTool={viewer.chooseTool}
        onAsk={onAsk && (() => onAsk(null))}
        onScale={viewer.stepScale}
      />
      <CaptureSheet
        image={image}
        pageNumber={1}
        onClose={viewer.dropImage}
        onRetake={() => {
          viewer.dropImage()
          viewer.chooseTool('crop')
        }}
        onAskAI={
          onAskAI &&
          (() => {
            if (image) onAskAI(image, 1)
            viewer.dropImage()
          })
        }
      />
    </div>
  )
}

function Header({ title, frame, onClose }: { title: string; frame: HtmlViewer['frame']; onClose: () => void }) {
  return (
    <header className="flex items-center gap-1.5 border-line border-b bg-surf ps-1 pe-4 pt-[calc(var(--study-safe-area-top)+6px)] pb-1.5">
      <IconButton tone="plain" label="بازگشت" onClick={() => onClose()}>
        <Icon name="back" />
      </IconButton>
      <div className="min-w-0">
        <h1 className="truncate font-extrabold text-[14px] text-ink">{title}</h1>
        <p className="truncate text-[11px] text-mut">
          صفحهٔ وب
          {frame.scripts ? frame.scriptsStopped && ' • اسکریپت‌ها خاموش شدند' : ' • اسکریپت‌ها در iOS خاموش‌اند'}
        </p>
      </div>
    </header>
  )
}

const cover = 'absolute inset-0 flex flex-col items-center justify-center gap-3 bg-bg p-8 text-center text-[13.5px]'

const Opening = () => (
  <div role="status" className={`${cover} text-mut`}>
    <Spinner size={24} />
    در حال باز کردن…
  </div>
)

const Failure = () => (
  <div role="alert" className={`${cover} font-bold text-ink`}>
    <Icon name="warn" size={30} className="text-danger" />
    این فایل باز نشد. یک بار دیگر از «مال من» بازش کن.
  </div>
)

interface OpenMenuProps {
  viewer: Omit<HtmlViewer, 'frameRef'>
  area: { width: number; height: number }
  onAsk?: (quote: string) => void
}

function OpenMenu({ viewer, area, onAsk }: OpenMenuProps) {
  const { menu } = viewer
  if (!menu) return null
  const position = placeMenu(menu.rect, area)

  if (menu.kind === 'selection') {
    return (
      <HtmlSelectionMenu
        position={position}
        onMark={viewer.requestMark}
        onCopy={() => viewer.copySelection(menu.text)}
        onAsk={
          onAsk &&
          (() => {
            viewer.clearSelection()
            viewer.closeMenu()
            onAsk(menu.text)
          })
        }
      />
    )
  }

  const mark = viewer.marks.find(({ id }) => id === menu.id)
  if (!mark) return null
  return (
    <HtmlMarkMenu
      position={position}
      mark={menu.rect}
      onDismiss={viewer.closeMenu}
      onRemove={() => {
        viewer.closeMenu()
        void viewer.removeMark(mark.id)
      }}
      onAsk={
        onAsk &&
        (() => {
          viewer.closeMenu()
          onAsk(mark.anchor.quote)
        })
      }
    />
  )
}
