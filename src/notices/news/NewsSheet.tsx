import type { BookRecord } from '@/core/nav/bookRecord'
import { Button } from '@/ui/controls/Button'
import { Icon } from '@/ui/icons/Icon'
import { StudyDrawer } from '@/ui/sheet/StudyDrawer'
import { type Announcement, newsKinds } from './announcement'
import { NewsArt } from './NewsArt'
import { NewsBookList } from './NewsBookList'

interface NewsSheetProps {
  item: Announcement
  open: boolean
  /** The announced books that are in the catalogue. */
  books: BookRecord[]
  onAction: () => void
  onOpenBook: (book: BookRecord) => void
  onClose: () => void
  /** Called when the closing animation has finished. */
  onClosed: () => void
}

export function NewsSheet({ item, open, books, onAction, onOpenBook, onClose, onClosed }: NewsSheetProps) {
  const kind = newsKinds[item.kind]
  return (
    <StudyDrawer
      open={open}
      onOpenChange={next => !next && onClose()}
      onOpenChangeComplete={next => !next && onClosed()}
      title={item.title || 'تازه‌ها'}
      maxHeight="90%"
      layer={96}
    >
      <div className="no-scrollbar min-h-0 overflow-y-auto px-5.5 pb-5">
        <NewsArt item={item} books={books} />
        <div className="flex flex-col items-center pt-4 text-center">
          <span className="inline-flex h-7 items-center gap-1.5 rounded-full bg-brand-quiet px-3 font-extrabold text-[12.5px] text-brand-text">
            <Icon name={kind.icon} size={14} strokeWidth={2.4} />
            {kind.label}
          </span>
          <h2 className="mt-3 text-balance font-black text-[22px] text-ink leading-9">{item.title}</h2>
          {item.body && (
            <p className="mt-1.5 max-w-100 whitespace-pre-line text-pretty text-[15px] text-mut leading-7">
              {item.body}
            </p>
          )}
        </div>
        {books.length > 1 && <NewsBookList books={books} onOpenBook={onOpenBook} />}
      </div>
      {/* What is scrolled under the buttons fades out above them. */}
      <div className="relative flex flex-none flex-col gap-1 px-5.5 pb-4 before:pointer-events-none before:absolute before:inset-x-0 before:bottom-full before:h-7 before:bg-linear-to-t before:from-(--study-bg-elev) before:to-transparent">
        {item.action && (
          <Button size="lg" block onClick={onAction}>
            {item.action.label}
          </Button>
        )}
        <Button size="lg" block variant={item.action ? 'ghost' : 'primary'} onClick={onClose}>
          {item.dismiss_label}
        </Button>
      </div>
    </StudyDrawer>
  )
}
