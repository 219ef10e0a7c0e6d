import type { ReactNode } from 'react'
import { useAskAgain } from '@/ui/activity/useAskAgain'
import { RetryButton } from '@/ui/controls/RetryButton'
import { Icon } from '@/ui/icons/Icon'
import { EmptyState } from '@/ui/surfaces/EmptyState'
import { readBookNotes, useNotesUnread } from './store/notesStore'

interface MissingNotesProps {
  bookId: string
  /** Says that the student has written none. It is left out below notes that are there. */
  children?: ReactNode
}

/** Ends a list of notes. */
export const MissingNotes = ({ bookId, children }: MissingNotesProps) =>
  useNotesUnread() ? (
    <UnreadNotes bookId={bookId} title={children ? 'یادداشت‌هات خوانده نشد' : 'بقیهٔ یادداشت‌هات خوانده نشد'} />
  ) : (
    children
  )

function UnreadNotes({ bookId, title }: { bookId: string; title: string }) {
  // What shows notes reads them again when this succeeds.
  const retry = () => readBookNotes(bookId)
  useAskAgain(retry)
  return (
    <div role="status">
      <EmptyState
        visual={<Icon name="warn" size={36} className="text-faint" />}
        title={title}
        body="شاید حافظهٔ گوشی پر شده باشه. یادداشت‌هات سر جاشونن؛ کمی جا خالی کن."
        action={<RetryButton onRetry={retry} />}
      />
    </div>
  )
}
