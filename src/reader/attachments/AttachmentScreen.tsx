import type { ComponentType } from 'react'
import { reloadIfServed } from '@/core/launch/reloadIfServed'
import type { NoteAttachment } from '@/core/nav/navEntry'
import { ReaderLoadFailed } from '../load/ReaderLoadFailed'
import { ReaderLoading } from '../load/ReaderLoading'
import type { ReaderScreenProps } from '../readerProps'
import { attachmentKind } from './attachmentKind'
import { useAttachmentFile } from './useAttachmentFile'

interface AttachmentScreenProps extends ReaderScreenProps {
  attachment: NoteAttachment
  /** The screen that shows the prepared file. It is passed in because that screen imports this one. */
  Reader: ComponentType<ReaderScreenProps>
}

/** Shows a note's file in the reader. Marks on it are stored under an "asset:" id, which is never synced. */
export function AttachmentScreen({ attachment, Reader, ...props }: AttachmentScreenProps) {
  const file = useAttachmentFile(attachment)
  // The file is read again after the screen was covered. A web page stays mounted meanwhile, so that it keeps its state.
  const isWebPage = attachmentKind(attachment.name, attachment.mime) === 'html'
  if (file.status === 'loading' && !isWebPage) return <ReaderLoading stage="file" onBack={props.onClose} />
  if (file.status === 'failed')
    return <ReaderLoadFailed message={file.message} onRetry={reloadIfServed} onBack={props.onClose} />
  return (
    <Reader
      {...props}
      attachment={null}
      sourceUrl={file.status === 'ready' ? file.url : null}
      format={file.status === 'ready' ? file.format : 'html'}
      sourceLabel={attachment.name}
      resourceId={`asset:${attachment.assetId}`}
      isBookFile={false}
      ownFile
    />
  )
}
