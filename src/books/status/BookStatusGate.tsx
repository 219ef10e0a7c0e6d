import type { ReactNode } from 'react'
import type { BookRecord } from '@/core/nav/bookRecord'
import { IconButton } from '@/ui/controls/IconButton'
import { Icon } from '@/ui/icons/Icon'
import { PageBody } from '@/ui/surfaces/PageBody'
import { BookStatusPanel } from './BookStatusPanel'
import { useBookLock } from './bookStatus'

interface BookStatusGateProps {
  book: BookRecord | null
  onBack: () => void
  children: ReactNode
}

/** Stands in for a book's pages while it can't be opened. */
export function BookStatusGate({ book, onBack, children }: BookStatusGateProps) {
  const lock = useBookLock(book)
  if (!book || !lock) return children
  return (
    <div dir="rtl" className="flex h-full flex-col overflow-y-auto bg-bg">
      <header className="px-4 pt-(--study-safe-area-top)">
        <IconButton label="برگشت" onClick={onBack}>
          <Icon name="back" />
        </IconButton>
      </header>
      <PageBody className="my-auto">
        <BookStatusPanel book={book} lock={lock} onDone={onBack} />
      </PageBody>
    </div>
  )
}
