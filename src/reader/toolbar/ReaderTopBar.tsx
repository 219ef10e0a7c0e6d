/*
 * Renders the reader's header: the way back, the book switch, the read and bookmark buttons for
 * the current page, the reading path, and a thin line of progress. All data comes in through props
 * and all actions go out through callbacks. The book switch and the crumbs share one callback,
 * `onOpenPicker`, and tell it by kind what to pick. The printed label of the page is worked out
 * once and used by both the bookmark and the crumbs, so they name the page alike.
 */
import type { MouseEvent } from 'react'
import { BookCover } from '@/books/covers/BookCover'
import { bookShortTitle } from '@/books/store/bookLookup'
import { joinParts } from '@/core/format/lines'
import { toPersianDigits } from '@/core/format/persian'
import type { BookRecord } from '@/core/nav/bookRecord'
import { coachAttr } from '@/ui/activity/coachTarget'
import { useStrayTap } from '@/ui/activity/strayTaps'
import { IconButton } from '@/ui/controls/IconButton'
import { Icon } from '@/ui/icons/Icon'
import { usePrintedPages } from '../state/printedPages'
import flat from './flatBars.module.css'
import type { ReaderCrumb } from './readingPath'

/**
 * 'book' comes from the book switch, and the other kinds come from the crumb that was pressed.
 */
export type SwitcherKind = 'book' | ReaderCrumb['kind']

interface ReaderTopBarProps {
  book: BookRecord
  /** It is given for a file that is not the textbook. */
  fileTitle: string | null
  page: number
  /** How much of the book has been reached, in percent. */
  progress: number
  bookmarked: boolean
  crumbs: ReaderCrumb[]
  /**
   * Shown from the second round on, and just in the line that an open extra file replaces.
   */
  round: number
  pageRead: boolean
  /**
   * The number itself appears from 2 on, both under the title and on the read button.
   */
  pageReadCount: number
  /**
   * Without it, neither read button is shown, even if `onReadAgain` is given.
   */
  onToggleRead?: () => void
  /**
   * Its button also needs `pageRead`, as a page has to be read once before it can be read again.
   */
  onReadAgain?: () => void
  onToggleBookmark: () => void
  onOpenPicker: (kind: SwitcherKind) => void
  onBack: () => void
}

/**
 * Shared by the bookmark and the read buttons. The toggles add their own pressed colours to it.
 */
const pill =
  'press-94 flex h-9.5 min-w-9.5 shrink-0 items-center justify-center gap-1 rounded-vm-md px-2.5 font-extrabold text-[12.5px] text-ink inset-ring inset-ring-line-strong'

export function ReaderTopBar(props: ReaderTopBarProps) {
  const { page, progress, bookmarked, crumbs, onOpenPicker } = props
  // May differ from `page`, so show this label to the student and keep `page` for logic.
  const pageLabel = usePrintedPages().label(page)
  return (
    <header className="relative z-20 bg-surf pt-(--study-safe-area-top)">
      <div className={`flex flex-wrap items-center gap-1.5 ps-1 pe-2.5 pb-1.5 ${flat.top}`}>
        <IconButton tone="plain" label="بازگشت به صفحهٔ کتاب" onClick={() => props.onBack()}>
          <Icon name="back" />
        </IconButton>
        <BookSwitch {...props} />
        {props.onToggleRead && <PageReadButtons {...props} />}
        <button
          type="button"
          aria-pressed={bookmarked}
          aria-label={`${bookmarked ? 'برداشتن نشانک صفحهٔ' : 'نشانک‌گذاری صفحهٔ'} ${pageLabel}`}
          title={bookmarked ? 'این صفحه نشانک دارد' : 'نشانک‌گذاری این صفحه'}
          data-final
          onClick={props.onToggleBookmark}
          className={`${pill} aria-pressed:bg-gold-quiet aria-pressed:text-gold-text aria-pressed:inset-ring-gold/50`}
        >
          <Icon name={bookmarked ? 'bookmarkfill' : 'bookmark'} size={16} />
          <span className="label-middle min-w-3.5">{pageLabel}</span>
        </button>
        {crumbs.length > 0 && (
          <nav
            aria-label="مسیر مطالعه"
            className={`flex min-w-0 shrink-0 grow basis-full gap-1.5 ps-1.5 pb-0.5 ${flat.path}`}
          >
            {crumbs.map(crumb => (
              <Crumb key={crumb.kind} crumb={crumb} pageLabel={pageLabel} onPress={() => onOpenPicker(crumb.kind)} />
            ))}
          </nav>
        )}
      </div>
      <div
        role="progressbar"
        aria-label="پیشرفت مطالعه"
        aria-valuemin={0}
        aria-valuemax={100}
        aria-valuenow={progress}
        aria-valuetext={`${toPersianDigits(progress)} درصد`}
        className="relative h-0.5 bg-line"
      >
        <Fill percent={progress} className="bg-brand-mark" />
      </div>
    </header>
  )
}

/**
 * With an extra file open, the file's title comes first and the book's short title below it.
 * Otherwise the book's title comes first, with the reading state of the page below. An empty
 * `fileTitle` counts as none in both lines.
 */
function BookSwitch({ book, fileTitle, round, pageRead, pageReadCount, onOpenPicker }: ReaderTopBarProps) {
  // A count of 3 gives «۳ بار خوندی». A count of 1 gives the plain sentence without a number.
  const readText = pageReadCount > 1 ? `${toPersianDigits(pageReadCount)} بار خوندی` : 'این صفحه رو خوندی'
  // The second part is false in the first round, so the line then speaks of the page alone. In
  // round 2 it adds «دور ۲».
  const readLine = joinParts([pageRead ? readText : 'این صفحه رو نخوندی', round > 1 && `دور ${toPersianDigits(round)}`])
  return (
    <div className="min-w-0 flex-1">
      <button
        type="button"
        aria-haspopup="dialog"
        aria-label={`کتاب: ${book.title} — تغییر کتاب`}
        title="تغییر کتاب"
        onClick={() => onOpenPicker('book')}
        className="flex max-w-full items-center gap-2.5 text-start"
      >
        <span className="shrink-0">
          <BookCover book={book} w={24} h={33} tiltY={24} tiltX={6} interactive={false} />
        </span>
        <span className="min-w-0">
          <span className="flex items-center gap-1 font-black text-[13.5px] text-ink">
            <span className="truncate">{fileTitle || bookShortTitle(book)}</span>
            <Icon name="chev" size={13} className="shrink-0 text-faint" />
          </span>
          <span className="block truncate text-[10.5px] text-mut">{fileTitle ? bookShortTitle(book) : readLine}</span>
        </span>
      </button>
    </div>
  )
}

/**
 * The first button toggles the mark, and the second, shown on a read page, counts another reading.
 * Both pass their click through `isMeant` before they call the parent.
 */
function PageReadButtons({ pageRead, pageReadCount, onToggleRead, onReadAgain }: ReaderTopBarProps) {
  // The page may mark itself just before the student does. Her tap would take the mark back, or count the page twice.
  const isStrayTap = useStrayTap(pageRead)
  // On an unread page every tap counts, and `isStrayTap` isn't even asked. On a read page the tap
  // must also pass that check, so a tap aimed at the button before it changed doesn't undo the
  // mark.
  const isMeant = (event: MouseEvent) => !pageRead || !isStrayTap(event, 'sudden')
  // An unread page shows «خوندم». A page read once gives false, which leaves the icon alone, and
  // one read three times shows «۳».
  const label = pageRead ? pageReadCount > 1 && toPersianDigits(pageReadCount) : 'خوندم'
  return (
    <div className="flex gap-1.5">
      <button
        type="button"
        aria-pressed={pageRead}
        aria-label={pageRead ? 'این صفحه رو نخونده کن' : 'این صفحه رو خوندم'}
        title={pageRead ? 'خوندی — برای برداشتن بزن' : 'خوندم'}
        {...coachAttr('reader.read')}
        data-final
        onClick={event => isMeant(event) && onToggleRead?.()}
        className={`${pill} aria-pressed:bg-brand-quiet aria-pressed:text-brand-text aria-pressed:inset-ring-brand-mark/50`}
      >
        <Icon name={pageRead ? 'checks' : 'check'} size={17} />
        {label && <span className="label-middle">{label}</span>}
      </button>
      {pageRead && onReadAgain && (
        <button
          type="button"
          aria-label="یک بار دیگه خوندم"
          title="یک بار دیگه خوندم"
          onClick={event => isMeant(event) && onReadAgain()}
          className={pill}
        >
          <Icon name="repeat" size={16} />
        </button>
      )}
    </div>
  )
}

/**
 * Returns attributes to spread onto the crumb's button, so the keys must be valid attribute names.
 */
function describeCrumb({ kind, label, value, name, percent }: ReaderCrumb, pageLabel: string) {
  // A volume is described by the page that is open in it, and its percentage isn't mentioned.
  if (kind === 'volume') {
    return {
      title: `${value} ${name} — برای رفتن به جلد دیگر بزن`,
      'aria-label': `جلد ${value}، صفحهٔ ${pageLabel} — تغییر جلد`,
    }
  }
  // Ends with the bare number, because the two texts go on differently: the tooltip adds the sign
  // «٪», and the spoken label adds the word «درصد». At 40 percent, both contain «۴۰» right before
  // that.
  const place = `${joinParts([`${label} ${value}`, name], ' — ')}، ${toPersianDigits(percent)}`
  return { title: `${place}٪ خوندی — برای تغییر بزن`, 'aria-label': `${place} درصد خوانده شده — تغییر ${label}` }
}

/**
 * The fill lies at a negative z-index, behind the text. `isolate` gives the button a stacking
 * context of its own. Without it, the fill would slip behind the button's background and
 * disappear. `overflow-hidden` clips the fill to the rounded corners.
 */
function Crumb({ crumb, pageLabel, onPress }: { crumb: ReaderCrumb; pageLabel: string; onPress: () => void }) {
  return (
    <button
      type="button"
      aria-haspopup="dialog"
      {...describeCrumb(crumb, pageLabel)}
      onClick={onPress}
      className="press-98 relative isolate flex h-8 min-w-0 max-w-80 flex-1 items-center gap-1 overflow-hidden whitespace-nowrap rounded-vm-sm bg-raised ps-2 pe-1 text-[11.5px] inset-ring inset-ring-line"
    >
      <Fill percent={crumb.percent} className="-z-1 bg-brand/18" />
      <span className="label-middle min-w-0 flex-1 truncate text-start text-mut">
        <b className="font-extrabold text-ink">{joinParts([crumb.label, crumb.value], ' ')}</b> {crumb.name}
      </span>
      <Icon name="fwd" size={12} className="shrink-0 text-faint" />
    </button>
  )
}

/** Fills its parent from the right. */
function Fill({ percent, className }: { percent: number; className: string }) {
  // Stretches over the whole parent and is then scaled horizontally, so the parent must be
  // positioned. 40 covers the right-hand 40 percent, and 0 shows nothing. The value isn't clamped
  // here, so callers have to keep it between 0 and 100.
  return <span className={`absolute inset-0 origin-right ${className}`} style={{ scale: `${percent}% 1` }} />
}
