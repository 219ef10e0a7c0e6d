import { createContext, type ReactNode, useState } from 'react'
import { lateComponent } from '@/core/launch/lateComponent'
import type { NoteAttachment } from '@/core/nav/navEntry'
import { StudyDrawer } from '@/ui/sheet/StudyDrawer'
import { ScreenFailure } from '@/ui/surfaces/ScreenFailure'
import { attachmentKind } from '../../attachments/attachmentKind'
import { InlinePdfFrame } from '../../attachments/InlinePdfFrame'

const InlinePdfViewer = lateComponent(
  () => import('../../attachments/InlinePdfViewer').then(file => file.InlinePdfViewer),
  {
    when: 'use',
    StandIn: ({ attachment, onClose }) => <InlinePdfFrame name={attachment.name} onClose={onClose} />,
    Failure: ({ trouble, onRetry, onClose }) => <ScreenFailure trouble={trouble} onRetry={onRetry} onBack={onClose} />,
  },
)

interface Opener {
  canOpen: (name: string, mime: string) => boolean
  open: (attachment: NoteAttachment) => void
}

export const AttachmentOpenerContext = createContext<Opener | null>(null)

interface AttachmentOpenerProps {
  /** Without it only PDF files open, in a sheet over the note. */
  onOpenInReader?: (attachment: NoteAttachment) => void
  children: ReactNode
}

/** Tells the file blocks inside it which files can be opened, and opens them. */
export function AttachmentOpener({ onOpenInReader, children }: AttachmentOpenerProps) {
  const [shown, setShown] = useState<NoteAttachment | null>(null)
  const [isOpen, setIsOpen] = useState(false)

  function openInline(attachment: NoteAttachment) {
    setShown(attachment)
    setIsOpen(true)
  }

  const opener: Opener = onOpenInReader
    ? { canOpen: (name, mime) => attachmentKind(name, mime) !== 'other', open: onOpenInReader }
    : { canOpen: (name, mime) => attachmentKind(name, mime) === 'pdf', open: openInline }

  return (
    <AttachmentOpenerContext value={opener}>
      {children}
      <StudyDrawer
        open={isOpen}
        onOpenChange={setIsOpen}
        onOpenChangeComplete={open => !open && setShown(null)}
        title={shown?.name || 'پیوست'}
        layer={260}
        topOffset={12}
      >
        {shown && <InlinePdfViewer key={shown.assetId} attachment={shown} onClose={() => setIsOpen(false)} />}
      </StudyDrawer>
    </AttachmentOpenerContext>
  )
}
