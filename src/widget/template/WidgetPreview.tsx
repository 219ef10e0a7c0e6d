import { stageSize } from './baseCss'

interface WidgetPreviewProps {
  page: string
  title: string
  scale: number
  /** Called when the page and its pictures have loaded. */
  onDrawn?: () => void
}

/** Shows a design's page from the top left corner of its parent. No script runs in it. */
export const WidgetPreview = ({ page, title, scale, onDrawn }: WidgetPreviewProps) => (
  <iframe
    title={title}
    srcDoc={page}
    onLoad={onDrawn}
    sandbox="allow-same-origin"
    tabIndex={-1}
    width={stageSize}
    height={stageSize}
    className="pointer-events-none absolute top-0 left-0 max-w-none origin-top-left border-0"
    // A frame whose colour scheme differs from its page's gets an opaque background.
    style={{ colorScheme: 'normal', scale }}
  />
)
