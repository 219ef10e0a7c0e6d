import type { BookRecord } from '@/core/nav/bookRecord'
import type { BookDownloadSummary } from '@/library/data/downloads/bookDownloadSummary'
import { Icon } from '@/ui/icons/Icon'
import { Badge } from '@/ui/surfaces/Badge'
import { BookCover } from '../../covers/BookCover'

interface BookHeroProps {
  book: BookRecord
  meta: string
  files: BookDownloadSummary | null
}

export function BookHero({ book, meta, files }: BookHeroProps) {
  return (
    <div className="relative flex items-center gap-5 px-1.5 pt-2 pb-3">
      <span
        aria-hidden
        className="pointer-events-none absolute -start-24 -top-28 -z-1 size-88 opacity-30"
        style={{ background: `radial-gradient(closest-side, ${book.palette[1]}, transparent)` }}
      />
      <BookCover book={book} w={92} h={128} tiltY={18} tiltX={5} interactive={false} />
      <div className="flex min-w-0 flex-1 flex-col items-start gap-1.5">
        <h1 className="text-balance font-black text-[21px] text-ink leading-normal">{book.title}</h1>
        {meta && <p className="text-[12.5px] text-mut">{meta}</p>}
        {files?.downloaded && (
          <Badge
            tone={files.stale ? 'gold' : 'brand'}
            icon={<Icon name={files.stale ? 'refresh' : 'check'} size={12} strokeWidth={3} />}
          >
            {files.stale ? 'نسخهٔ تازه آمده' : 'آفلاین'}
          </Badge>
        )}
      </div>
    </div>
  )
}
