/*
 * Draws one large button with texts on one side and a fan of covers on the other; a tap calls
 * onPick. Three states run through both sides: bars and empty places while loading, the number of
 * books and up to three covers once they are there, and other texts with one empty slot if there
 * are none. The data comes in as props, and no state is kept.
 */
import type { CSSProperties } from 'react'
import { BookCover } from '@/books/covers/BookCover'
import { EmptyBookSlot } from '@/books/covers/EmptyBookSlot'
import { toPersianDigits } from '@/core/format/persian'
import type { BookRecord } from '@/core/nav/bookRecord'
import { SparkIcon } from '@/ui/brand/SparkIcon'
import { Icon } from '@/ui/icons/Icon'
import { mergeClassNames } from '@/ui/mergeClassNames'
import css from './hero.module.css'

/**
 * An empty gradeBooks can mean that the books are still on their way or that there are none, and
 * loading tells the two apart. While loading is true the list isn't shown, even if it holds books.
 * A null gradeLabel is replaced by a general text.
 */
interface FirstBookHeroProps {
  gradeBooks: BookRecord[]
  gradeLabel: string | null
  loading: boolean
  onPick: () => void
}

/** Invites a student who has no book yet to pick from the books of their grade. */
export function FirstBookHero({ gradeBooks, gradeLabel, loading, onPick }: FirstBookHeroProps) {
  // Loading counts as having books, so the title doesn't first say that there are none and then
  // change. If none arrive, the title and the pill switch to the general invitation.
  const hasBooks = loading || gradeBooks.length > 0
  return (
    <button type="button" onClick={onPick} className={mergeClassNames(css.firstBook, 'press-98')}>
      <span className={css.texts}>
        <span className="flex items-center gap-1 font-extrabold text-[12px] opacity-75">
          <SparkIcon size={13} />
          {gradeLabel ?? 'شروع کن'}
        </span>
        <span className="font-black text-[19px] leading-[1.4]">
          {hasBooks ? 'کتاب‌های پایه‌ات منتظرتن' : 'اولین کتابت رو انتخاب کن'}
        </span>
        {loading ? (
          <>
            <span className={css.bar} style={{ width: '90%', height: 12 }} />
            <span className={css.bar} style={{ width: '60%', height: 12 }} />
          </>
        ) : (
          <span className="font-semibold text-[12.5px] leading-relaxed opacity-80">
            {hasBooks
              ? `${toPersianDigits(gradeBooks.length)} کتاب آماده‌ست؛ برشون دار و همینجا بخون.`
              : 'کتاب‌های پایه‌ات هنوز نرسیده؛ تا اون موقع از بقیه شروع کن.'}
          </span>
        )}
        <span className="flex h-10 items-center gap-1.5 rounded-full bg-[#10151C] px-4 font-extrabold text-[13px] text-white">
          <Icon name="plus" size={15} strokeWidth={2.6} />
          <span className="label-middle">{hasBooks ? 'برشون دار' : 'کتاب‌ها رو ببین'}</span>
        </span>
      </span>
      <BookFan books={gradeBooks} loading={loading} />
    </button>
  )
}

/**
 * Hands a position to the stylesheet as custom properties: place(-30, 8, -12) gives --x: -30px,
 * --y: 8px and --turn: -12deg. The cast is needed because CSSProperties doesn't accept these
 * names.
 */
const place = (x: number, y: number, turn: number) =>
  ({ '--x': `${x}px`, '--y': `${y}px`, '--turn': `${turn}deg` }) as CSSProperties

/** The positions of the fanned covers, from the bottom one to the top one. */
const places = [place(-30, 8, -12), place(0, 0, -2), place(30, 10, 9)]

/**
 * The three conditions exclude one another, so the fan holds either empty places, covers or the
 * single slot. Since it is aria-hidden, the covers add nothing to the spoken name of the button
 * around it.
 */
function BookFan({ books, loading }: { books: BookRecord[]; loading: boolean }) {
  // Fewer than three covers take the upper places, as the index is shifted by 3 - shown.length:
  // two books use places[1] and places[2], and one book uses places[2]. A longer list without this
  // slice would start at a negative index and leave covers without a position.
  const shown = books.slice(0, 3)
  return (
    <span aria-hidden className={css.fan}>
      {loading && places.map((style, index) => <span key={index} className={css.fanPlace} style={style} />)}
      {!loading &&
        shown.map((book, index) => (
          <span key={book.id} style={places[3 - shown.length + index]}>
            <BookCover book={book} w={66} h={92} interactive={false} />
          </span>
        ))}
      {!loading && !shown.length && (
        <span style={place(0, 0, -6)}>
          <EmptyBookSlot w={78} h={108} />
        </span>
      )}
    </span>
  )
}
