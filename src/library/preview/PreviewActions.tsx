/*
 * Offers the actions that fit a book's place on the shelf and its lock. A book off the shelf can
 * be added even while it is locked. One on the shelf can be removed, and it can also be opened if
 * nothing locks it. The lock's notice stands above the buttons in both cases.
 */
import { BookStatusIcon } from '@/books/status/BookStatusIcon'
import { type BookLock, bookStatusTexts, useBookLock } from '@/books/status/bookStatus'
import { useOnShelf } from '@/books/store/shelf'
import type { BookRecord } from '@/core/nav/bookRecord'
import { Button } from '@/ui/controls/Button'
import { Icon } from '@/ui/icons/Icon'
import { mergeClassNames } from '@/ui/mergeClassNames'
import { DetailFooter } from '../detailParts'

interface PreviewActionsProps {
  book: BookRecord
  /**
   * Serves for adding and for removing alike, so the caller has to work out the direction from the
   * shelf.
   */
  onToggle: () => void
  onOpen: () => void
}

/**
 * The three button conditions exclude one another, so exactly one group is shown. The line at the
 * bottom depends on the shelf alone.
 */
export function PreviewActions({ book, onToggle, onOpen }: PreviewActionsProps) {
  const lock = useBookLock(book)
  const onShelf = useOnShelf(book.id)
  return (
    <DetailFooter>
      {lock && <NotReadyBox lock={lock} />}
      {!onShelf && (
        <Button size="lg" block icon={<Icon name="plus" strokeWidth={2.6} />} onClick={onToggle}>
          افزودن به قفسه
        </Button>
      )}
      {onShelf && lock && (
        <Button variant="secondary" size="lg" block isFinal onClick={onToggle}>
          برداشتن از قفسه
        </Button>
      )}
      {onShelf && !lock && (
        <div className="flex gap-2">
          <Button size="lg" icon={<Icon name="book" />} onClick={onOpen} className="flex-1">
            باز کردن کتاب
          </Button>
          <Button variant="secondary" size="lg" isFinal onClick={onToggle}>
            برداشتن
          </Button>
        </div>
      )}
      <p className="flex items-center justify-center gap-1.5 text-[11.5px] text-faint">
        <Icon name="bookmarkadd" size={13} className="shrink-0" />
        {onShelf ? 'در قفسه‌ات است؛ برداشتنش هم یک لمس.' : 'بعد از افزودن در قفسه‌ات است؛ برداشتنش هم یک لمس.'}
      </p>
    </DetailFooter>
  )
}

/**
 * Looked up by the lock's status, so a further status needs its colours here.
 */
const lockTones = { updating: 'bg-info-quiet text-info', preparing: 'bg-violet-quiet text-violet' }

/**
 * The lock's own note takes precedence, and the general sentence appears when the note is null or
 * undefined. That sentence says that the book can still be added, which matches the add button
 * staying available under a lock.
 */
function NotReadyBox({ lock }: { lock: BookLock }) {
  return (
    <div className={mergeClassNames('flex items-center gap-3 rounded-vm-lg p-3', lockTones[lock.status])}>
      <BookStatusIcon lock={lock} size={16} />
      <div className="flex-1">
        <p className="font-extrabold text-[13px]">{bookStatusTexts[lock.status].title}</p>
        <p className="text-[12px] text-mut">{lock.note ?? 'فعلاً باز نمی‌شود؛ ولی می‌توانی به قفسه‌ات اضافه‌اش کنی.'}</p>
      </div>
    </div>
  )
}
