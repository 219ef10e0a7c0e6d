/*
 * Opens an attached PDF in two independent steps, reading the file and starting the engine, and
 * shows pages once both are done. Until then, and on failure, it draws the same frame with a
 * message. The open document then goes to an inner component that owns the page position and the
 * zoom.
 */
import { useEffect, useState } from 'react'
import { describeError } from '@/core/api/apiError'
import { toPersianDigits } from '@/core/format/persian'
import type { NoteAttachment } from '@/core/nav/navEntry'
import { IconButton } from '@/ui/controls/IconButton'
import { Icon } from '@/ui/icons/Icon'
import type { OpenPdf } from '../kit/openPdf'
import { PdfViewer } from '../kit/PdfViewer'
import { PlainPages, usePlainPages } from '../kit/pages/PlainPages'
import { useStartedEngine, warmPdfEngine } from '../warmPdfEngine'
import { InlinePdfFrame } from './InlinePdfFrame'
import { useAttachmentFile } from './useAttachmentFile'

interface InlinePdfViewerProps {
  attachment: NoteAttachment
  onClose: () => void
}

/**
 * Shows a note's PDF file without leaving the note. It shares the reader's engine, as a second one costs much memory.
 */
export function InlinePdfViewer({ attachment, onClose }: InlinePdfViewerProps) {
  const file = useAttachmentFile(attachment)
  // Selects just the engine, so download progress in the same store doesn't redraw the viewer.
  const engine = useStartedEngine(state => state.engine)
  const [engineFailure, setEngineFailure] = useState<string>()
  // Starts the engine only if none is there yet. When it arrives the effect runs again and does
  // nothing. A failure is kept in state until the viewer is mounted anew.
  useEffect(() => {
    if (!engine)
      warmPdfEngine().catch(error => setEngineFailure(describeError(error, 'این فایل باز نشد؛ دوباره امتحان کن.')))
  }, [engine])

  const frame = { name: attachment.name, onClose }
  // Failures are checked before the waiting state. With the order reversed, a missing engine would
  // keep the spinner up and hide the reason.
  if (engineFailure) return <InlinePdfFrame {...frame} failure={engineFailure} />
  if (file.status === 'failed') return <InlinePdfFrame {...frame} failure="این فایل دیگه روی گوشیت نیست." />
  // Neither children nor a failure is passed, which makes the frame say that the file is opening.
  if (file.status === 'loading' || !engine) return <InlinePdfFrame {...frame} />
  return (
    <PdfViewer
      engine={engine}
      url={file.url}
      name={attachment.name}
      isLight={false}
      loading={<InlinePdfFrame {...frame} />}
      failure={isLocked => (
        <InlinePdfFrame
          {...frame}
          failure={isLocked ? 'این فایل رمز داره و اینجا باز نمی‌شه.' : 'این فایل باز نشد؛ شاید خراب باشه.'}
        />
      )}
    >
      {pdf => <OpenFile pdf={pdf} {...frame} />}
    </PdfViewer>
  )
}

/**
 * A component of its own because its hook needs an open document, which exists only inside the
 * viewer's render function.
 */
function OpenFile({ pdf, name, onClose }: { pdf: OpenPdf; name: string; onClose: () => void }) {
  const { page, totalPages, zoom } = usePlainPages(pdf)
  // The constant assertion keeps the icon names as literal types for Icon. They also serve as
  // keys, so no two controls may share one.
  const controls = [
    { label: 'کوچک‌نمایی', icon: 'minus', run: zoom.zoomOut },
    { label: 'بزرگ‌نمایی', icon: 'plus', run: zoom.zoomIn },
    { label: 'اندازهٔ عرض صفحه', icon: 'expand', run: zoom.fitWidth },
  ] as const
  // The buttons and the pages must get the same zoom object, or a tap would not change what is
  // shown.
  return (
    <InlinePdfFrame
      name={name}
      onClose={onClose}
      subtitle={toPersianDigits(`صفحهٔ ${page} از ${totalPages}`)}
      controls={
        <div className="flex">
          {controls.map(({ label, icon, run }) => (
            <IconButton key={icon} label={label} size={36} tone="plain" onClick={() => run()}>
              <Icon name={icon} size={18} />
            </IconButton>
          ))}
        </div>
      }
    >
      <PlainPages pdf={pdf} zoom={zoom} />
    </InlinePdfFrame>
  )
}
