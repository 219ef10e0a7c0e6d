import { countLabel } from '@/core/format/lines'
import { toPersianDigits } from '@/core/format/persian'
import type { BookRecord } from '@/core/nav/bookRecord'
import { trackEvent } from '@/core/telemetry/telemetry'
import { Icon } from '@/ui/icons/Icon'
import { ProgressBar } from '@/ui/indicators/ProgressBar'
import { Card } from '@/ui/surfaces/Card'
import { BookCover } from '../../covers/BookCover'
import { isCollectionBook } from '../../store/collections'
import type { volumeRows } from '../bookPageView'

interface BookVolumeListProps {
  book: BookRecord
  books: readonly BookRecord[]
  rows: ReturnType<typeof volumeRows>
  onRead: (page: number | null, resourceId: string) => void
}

export function BookVolumeList({ book, books, rows, onRead }: BookVolumeListProps) {
  if (rows.length < 2) return null
  return (
    <Card pad="none" className="px-3.5 pt-3">
      <div className="flex items-center gap-1.5 pb-1">
        <Icon name="layers" size={15} className="shrink-0 text-brand-text" />
        <h2 className="shrink-0 font-black text-[13px] text-ink">{countLabel(rows.length, 'جلد')}</h2>
        {isCollectionBook(book) && (
          <p className="ms-auto text-[10.5px] text-faint">یادداشت و پیشرفت با کتاب هر پایه یکی است</p>
        )}
      </div>
      {rows.map(({ volume, readPages, totalPages, percent, resumePage }) => (
        <button
          key={volume.resourceId}
          type="button"
          onClick={() => {
            trackEvent('book_volume_open')
            onRead(resumePage, volume.resourceId)
          }}
          className="press-98 flex w-full items-center gap-3.5 border-line border-b py-3 text-start last:border-b-0"
        >
          <BookCover
            book={books.find(member => member.id === volume.memberBookId) ?? book}
            w={34}
            h={48}
            tiltY={14}
            tiltX={4}
            interactive={false}
          />
          <div className="min-w-0 flex-1">
            <div className="mb-2 flex items-baseline justify-between gap-2">
              <span className="truncate font-extrabold text-[13.5px] text-ink">{volume.label}</span>
              <span className="shrink-0 text-[11px] text-faint">
                {readPages > 0 ? (
                  <>
                    <b className="text-brand-text">٪{toPersianDigits(percent)}</b>
                    {` • ${toPersianDigits(readPages)} از ${toPersianDigits(totalPages)} صفحه`}
                  </>
                ) : (
                  'شروع نشده'
                )}
              </span>
            </div>
            <ProgressBar value={percent / 100} height={4} />
          </div>
          <Icon name="fwd" size={16} className="shrink-0 text-faint" />
        </button>
      ))}
    </Card>
  )
}
