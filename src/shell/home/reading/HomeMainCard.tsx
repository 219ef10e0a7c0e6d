/*
 * Picks the main card of home from what is known about the student's books. The checks run in
 * order: missing books, a book to continue, a shelf book to start, an invitation to pick one, and
 * a placeholder if none of these can be said yet. The order matters, because each check relies on
 * the earlier ones having failed. Opening a book or the library is left to the callbacks passed
 * in.
 */
import { bookShortTitle } from '@/books/store/bookLookup'
import { useBookProgress } from '@/books/store/bookProgress'
import type { ContinueReading } from '@/books/store/positions'
import { printedPageInVolume, resolveVolumeId, volumeLabel } from '@/books/store/volumes'
import { toPersianDigits } from '@/core/format/persian'
import { formatRelativeDay } from '@/core/format/times'
import type { BookRecord } from '@/core/nav/bookRecord'
import { useLocalDay } from '@/core/time/useLocalDay'
import { MissingBooks } from '@/library/MissingBooks'
import { Icon } from '@/ui/icons/Icon'
import { ProgressBar } from '@/ui/indicators/ProgressBar'
import { Card } from '@/ui/surfaces/Card'
import type { HomeReading } from '../homeProps'
import type { HomeBooks } from '../useHomeBooks'
import { ContinueCardSkeleton } from './ContinueCardSkeleton'
import { FirstBookHero } from './FirstBookHero'
import { HomeHeroCard } from './HomeHeroCard'

const titleLook = 'line-clamp-2 font-black text-[21px] leading-[1.35]'
/**
 * The height is a minimum, so a long text with a page and a volume can wrap inside the pill. The
 * look is used by a real button in one card and by a plain span in the other.
 */
const pillLook =
  'mt-auto flex min-h-10 max-w-full items-center gap-1.5 rounded-full bg-[#10151C] px-4 py-1.5 text-start font-extrabold text-[13px] text-white leading-snug'

/** Shows the book read last, or else the first one on the shelf that can be read, or else an invitation to pick one. */
export function HomeMainCard({ own, onContinue, onOpenBook, onExplore }: HomeReading & { own: HomeBooks }) {
  const { stage, lastRead, hasRead, shelfBooks, firstBook, gradeBooks, gradeLabel, gradeBooksPending } = own
  // Missing books take over the card only if there is nothing else to show; a book read last or
  // any book on the shelf goes first.
  if (own.isMissing && !lastRead && !shelfBooks.length) {
    return (
      <Card pad="none">
        <MissingBooks />
      </Card>
    )
  }
  if (lastRead) return <ContinueReadingCard last={lastRead} onContinue={onContinue} />
  if (firstBook) return <FirstBookStartCard book={firstBook} onOpen={() => onOpenBook(firstBook)} />
  // The books of a shelf may all be still to come.
  if (stage === 'fresh' || shelfBooks.length) {
    // With books on the shelf this is reached only if firstBook is missing, so such a shelf still
    // gets an invitation. onExplore is wrapped because the button would otherwise pass its click
    // event as the kind.
    return (
      <FirstBookHero
        gradeBooks={gradeBooks}
        gradeLabel={gradeLabel}
        loading={gradeBooksPending}
        onPick={() => onExplore()}
      />
    )
  }
  // Here nothing can be offered yet. If something has been read, the continue card is the one to
  // expect, so its heading is shown already.
  return <ContinueCardSkeleton label={hasRead ? 'ادامهٔ مطالعه' : undefined} />
}

interface ContinueReadingCardProps {
  last: ContinueReading
  onContinue: (book: BookRecord, page: number, volumeId: string | null) => void
}

/** Offers to reopen the book read last at the page where the student stopped. */
function ContinueReadingCard({ last: { book, position }, onContinue }: ContinueReadingCardProps) {
  // The percentage is printed as it is, but the bar is given a fraction: 40 becomes 0.4.
  const { percent } = useBookProgress(book)
  const today = useLocalDay()
  // The volume found for the saved resource is used for the printed page, for its label and again
  // when reading continues, so all three agree.
  const volume = resolveVolumeId(book, position.resourceId)
  const printed = printedPageInVolume(book, volume, position.page)
  // Drops a missing page or label, so page 12 without a volume label gives just 12. If printed is
  // null, this text isn't used and the pill shows its general wording.
  const page = [printed, volumeLabel(book, volume)].filter(Boolean).join(' ')
  // No onClick is passed, as the card has its own button. That button hands on position.page,
  // because the printed number is only for display. A position without a time shows no line about
  // the day.
  return (
    <HomeHeroCard label="ادامهٔ مطالعه" book={book}>
      <span>
        <span className={titleLook}>{bookShortTitle(book)}</span>
        {position.at !== undefined && (
          <span className="font-semibold text-[12px] opacity-75">{formatRelativeDay(position.at, today)} خوندی</span>
        )}
      </span>
      <span className="flex w-full items-center gap-2 pe-3 font-extrabold text-[12px]">
        ٪{toPersianDigits(percent)}
        <ProgressBar
          value={percent / 100}
          color="var(--vm-on-brand)"
          track="rgb(16 21 28 / 14%)"
          label={`٪${toPersianDigits(percent)} خوانده شده`}
        />
      </span>
      <button type="button" onClick={() => onContinue(book, position.page, volume)} className={`press-96 ${pillLook}`}>
        <Icon name="play" size={14} className="shrink-0" />
        <span className="label-middle text-balance">
          {printed === null ? 'ادامهٔ خوندن' : `ادامه از صفحهٔ ${toPersianDigits(page)}`}
        </span>
      </button>
    </HomeHeroCard>
  )
}

/** Offers a book from the shelf that has never been opened. */
function FirstBookStartCard({ book, onOpen }: { book: BookRecord; onOpen: () => void }) {
  // Passing onClick makes the whole card one button, so the pill in it is a span that only looks
  // like one.
  return (
    <HomeHeroCard label="آمادهٔ شروع" book={book} onClick={onOpen}>
      <span className={titleLook}>{bookShortTitle(book)}</span>
      <span className="font-semibold text-[12px] leading-relaxed opacity-75">
        هنوز بازش نکردی؛ از هرجا بستی، همونجا باز می‌شه.
      </span>
      <span className={pillLook}>
        <Icon name="play" size={14} />
        <span className="label-middle">شروع خوندن</span>
      </span>
    </HomeHeroCard>
  )
}
