/*
 * Draws one wide button for the book to continue with: its cover, its title and a line with the
 * page, the progress and the day of the last reading. The position comes from the caller, while
 * the percentage and the current day come from hooks, so the line can change without new props.
 */
import { BookCover } from '@/books/covers/BookCover'
import { useBookProgress } from '@/books/store/bookProgress'
import type { ContinueReading } from '@/books/store/positions'
import { printedPageInVolume, resolveVolumeId, volumeLabel } from '@/books/store/volumes'
import { joinParts } from '@/core/format/lines'
import { toPersianDigits } from '@/core/format/persian'
import { formatRelativeDay } from '@/core/format/times'
import type { BookRecord } from '@/core/nav/bookRecord'
import { useLocalDay } from '@/core/time/useLocalDay'
import { Icon } from '@/ui/icons/Icon'

export function ContinueReadingCard({
  book,
  position,
  onOpen,
}: ContinueReading & { onOpen: (book: BookRecord) => void }) {
  const { percent } = useBookProgress(book)
  const today = useLocalDay()
  // Resolved first, because both the printed page number and the volume's label depend on it.
  const volume = resolveVolumeId(book, position.resourceId)
  // A page without a printed number is shown as a dash.
  const page = toPersianDigits(printedPageInVolume(book, volume, position.page) ?? '—')
  // The page and the volume are joined by a space first, so they count as one part of the line. A
  // percentage of 0 gives `false` instead of a text.
  const line = joinParts([
    joinParts([`صفحهٔ ${page}`, volumeLabel(book, volume)], ' '),
    percent > 0 && `٪${toPersianDigits(percent)}`,
    position.at && formatRelativeDay(position.at, today),
  ])
  return (
    <button
      type="button"
      onClick={() => onOpen(book)}
      className="press-98 flex items-center gap-3.5 rounded-vm-xl bg-surf p-3.5 text-start shadow-vm-card"
    >
      <span aria-hidden className="flex">
        <BookCover book={book} w={48} h={66} tiltY={18} tiltX={5} interactive={false} />
      </span>
      <span className="min-w-0 flex-1 *:block *:truncate">
        <span className="font-extrabold text-[11.5px] text-brand-text">ادامه بده</span>
        <span className="font-black text-[14.5px] text-ink">{book.title}</span>
        <span className="text-[11.5px] text-faint">{line}</span>
      </span>
      <span className="grid size-10 shrink-0 place-items-center rounded-full bg-grad-brand text-on-brand shadow-vm-brand">
        <Icon name="play" size={18} />
      </span>
    </button>
  )
}
