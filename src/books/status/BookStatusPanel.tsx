import type { BookRecord } from '@/core/nav/bookRecord'
import { Button } from '@/ui/controls/Button'
import { Icon } from '@/ui/icons/Icon'
import { useOnShelf, useShelfStore } from '../store/shelf'
import { BookStatusIcon } from './BookStatusIcon'
import { type BookLock, bookStatusTexts, bookStatusTones } from './bookStatus'
import { CoverNotice, NoticeBox } from './CoverNotice'

interface BookStatusPanelProps {
  book: BookRecord
  lock: BookLock
  onDone: () => void
}

/** Says why a book can't be opened now, and offers to keep it on the shelf until then. */
export function BookStatusPanel({ book, lock, onDone }: BookStatusPanelProps) {
  const onShelf = useOnShelf(book.id)
  const { title, body } = bookStatusTexts[lock.status]
  return (
    <div dir="rtl" className="flex flex-col items-center px-6 pt-10 pb-7 text-center">
      <CoverNotice
        book={book}
        w={104}
        h={146}
        tone={bookStatusTones[lock.status]}
        icon={<BookStatusIcon lock={lock} size={19} />}
        halo
      />
      <h3 className="text-balance font-black text-[18px] text-ink leading-8">{title}</h3>
      <p className="mt-1 mb-5 max-w-80 text-pretty text-[14px] text-mut leading-7">{body}</p>
      {lock.note && (
        <div className="mb-5 w-full max-w-90">
          <NoticeBox icon={<Icon name="info" size={16} />}>{lock.note}</NoticeBox>
        </div>
      )}
      {onShelf ? (
        <Button size="lg" block className="max-w-90" onClick={onDone}>
          باشه
        </Button>
      ) : (
        <Button
          size="lg"
          block
          className="max-w-90"
          icon={<Icon name="plus" size={18} strokeWidth={2.6} />}
          onClick={() => useShelfStore.getState().toggle(book.id)}
        >
          افزودن به قفسه
        </Button>
      )}
      <p className="mt-3.5 flex items-center gap-1.5 text-[12.5px] text-faint leading-5">
        <Icon name={onShelf ? 'check' : 'bookmark'} size={14} />
        {onShelf ? 'در قفسه‌ات است؛ آماده که شد از همانجا بازش کن.' : 'باز نمی‌شود، ولی می‌توانی همین حالا نگهش داری.'}
      </p>
    </div>
  )
}
