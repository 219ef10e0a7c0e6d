import { type FailureProps, lateComponent } from '@/core/launch/lateComponent'
import { ScreenFailure } from '@/ui/surfaces/ScreenFailure'
import { ReaderLoading } from './load/ReaderLoading'

// Each viewer is fetched by itself, so that an HTML page doesn't wait for the PDF viewer's code, nor a book for the other.

interface Closable {
  onClose: () => void
}

const whileAway = {
  when: 'use',
  StandIn: ({ onClose }: Closable) => <ReaderLoading stage="file" onBack={onClose} />,
  Failure: ({ trouble, onRetry, onClose }: Closable & FailureProps) => (
    <ScreenFailure trouble={trouble} onRetry={onRetry} onBack={() => onClose()} />
  ),
} as const

export const LateBookPdfLoader = lateComponent(
  () => import('./BookPdfLoader').then(file => file.BookPdfLoader),
  whileAway,
)

export const LateHtmlViewer = lateComponent(
  () => import('./html/HtmlResourceViewer').then(file => file.HtmlResourceViewer),
  whileAway,
)
