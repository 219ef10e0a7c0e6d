/*
 * Chooses a viewer by the attachment first and by the format second.
 */
import { AttachmentScreen } from './attachments/AttachmentScreen'
import { LateBookPdfLoader, LateHtmlViewer } from './lateViewers'
import type { ReaderScreenProps } from './readerProps'

/** Hands a file to the viewer for its kind. */
export function ReaderScreen(props: ReaderScreenProps) {
  // The attachment screen renders this component again with the attachment set to null, so the
  // second pass goes on to the format checks and the recursion ends.
  if (props.attachment) return <AttachmentScreen {...props} attachment={props.attachment} Reader={ReaderScreen} />
  // A missing format also counts as a PDF.
  if (props.format !== 'html') return <LateBookPdfLoader {...props} />
  return (
    <LateHtmlViewer
      key={props.resourceId}
      title={props.sourceLabel || props.book.title}
      sourceUrl={props.sourceUrl}
      resourceId={props.resourceId}
      onClose={props.onClose}
      onAsk={props.onAskAboutQuote && (quote => props.onAskAboutQuote?.(quote ?? ''))}
      onAskAI={props.onAskAI}
    />
  )
}
