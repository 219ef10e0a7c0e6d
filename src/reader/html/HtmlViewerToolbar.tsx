import { ReaderToolbar } from '../toolbar/ReaderToolbar'
import type { HtmlTool } from './useHtmlViewer'

interface HtmlViewerToolbarProps {
  tool: HtmlTool
  scale: number
  /** No page is shown. */
  disabled: boolean
  onTool: (tool: HtmlTool) => void
  onAsk?: () => void
  onScale: (step: 1 | -1) => void
}

/** An HTML page has the same few tools as a PDF file of the student's own. */
export function HtmlViewerToolbar({ tool, scale, disabled, onTool, onAsk, onScale }: HtmlViewerToolbarProps) {
  return (
    <ReaderToolbar
      label="ابزارهای صفحه"
      ownFile
      disabled={disabled}
      tool={tool === 'crop' ? 'snapshot' : 'read'}
      zoomPercent={Math.round(100 * scale)}
      onSelectTool={chosen => onTool(chosen === 'snapshot' ? 'crop' : 'read')}
      onOpenAI={onAsk}
      onZoom={onScale}
    />
  )
}
