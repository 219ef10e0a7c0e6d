import { useSyncExternalStore } from 'react'
import { BookCover } from '@/books/covers/BookCover'
import { bookShortTitle } from '@/books/store/bookLookup'
import { useFeatureFlag } from '@/core/flags/useFeatureFlag'
import { toPersianDigits } from '@/core/format/persian'
import type { BookRecord } from '@/core/nav/bookRecord'
import { subscribeMinuteChange } from '@/core/time/boundaries'
import { minuteMs } from '@/core/time/durations'
import { Button } from '@/ui/controls/Button'
import { Icon } from '@/ui/icons/Icon'
import { Card } from '@/ui/surfaces/Card'
import { type CardHost, useCardHost } from '../cards/cardHost'
import { useMistakesStore } from '../cards/mistakes'
import css from './log.module.css'
import { mistakeReasons, pickMistakes } from './mistakesPick'

const currentMinute = () => Math.floor(Date.now() / minuteMs)

/** Offers new problems like those that the student got wrong on an earlier day. */
export function MistakesReviewCard() {
  const host = useCardHost()
  const isOn = useFeatureFlag('zerivu_teaching')
  return isOn && host ? <DueMistakes {...host} /> : null
}

function DueMistakes({ review, busy }: Pick<CardHost, 'review' | 'busy'>) {
  const mistakes = useMistakesStore(store => store.items)
  const minute = useSyncExternalStore(subscribeMinuteChange, currentMinute)
  const pick = pickMistakes(mistakes, review, minute * minuteMs)
  if (!pick) return null

  const count = toPersianDigits(pick.items.length)
  const isOne = pick.items.length === 1
  const reasons = mistakeReasons(pick.items)
  const book = pick.bookId === null ? null : review.bookOf(pick.bookId)
  return (
    <Card role="region" aria-label="مرور اشتباه‌ها" pad="lg" className="flex w-full flex-col gap-3.5 text-start">
      <div className="flex items-center gap-4">
        <div className="min-w-0 flex-1">
          <p className="flex items-center gap-1.5 font-bold text-[12px] text-ember-text">
            <Icon name="repeat" size={14} strokeWidth={2.4} />
            دفتر اشتباه‌ها
          </p>
          <h3 className="mt-1 font-black text-[17px] text-ink leading-7">
            {isOne ? 'وقت انتقام از یه مسئله‌ست!' : `وقت انتقام از ${count} تا مسئله‌ست!`}
          </h3>
          <p className="mt-0.5 text-[12.5px] text-mut leading-5">
            {isOne
              ? 'یه مسئلهٔ تازه مثل همون؛ این بار خودت درستش می‌کنی.'
              : 'از هر کدوم یه مسئلهٔ تازه و قاطی؛ این بار خودت درستش می‌کنی.'}
          </p>
        </div>
        <div aria-hidden className={css.deck}>
          <span />
          <span />
          <span>
            <b>{count}</b>
            اشتباه
          </span>
        </div>
      </div>
      {reasons.length > 0 && (
        <ul aria-label="اشتباه‌های قبلی" className="flex flex-col gap-1.5">
          {reasons.map(reason => (
            <li key={reason} className="flex items-start gap-2 text-[12.5px] text-mut leading-5">
              <Icon name="warn" size={12} strokeWidth={2.4} className="mt-1 shrink-0 text-ember-text" />
              {reason}
            </li>
          ))}
        </ul>
      )}
      {book && <BookRow book={book} isElsewhere={pick.bookId !== review.bookId} />}
      <Button
        variant="ember"
        block
        isFinal
        disabled={busy}
        loading={review.switching}
        icon={<Icon name="target" size={18} strokeWidth={2.2} />}
        onClick={() => review.start(pick)}
      >
        {review.switching ? `رفتن به ${book ? bookShortTitle(book) : 'کتابش'}…` : 'بزن بریم مرور'}
      </Button>
    </Card>
  )
}

function BookRow({ book, isElsewhere }: { book: BookRecord; isElsewhere: boolean }) {
  return (
    <div
      data-elsewhere={isElsewhere || undefined}
      className="flex items-center gap-2.5 rounded-vm-md bg-ink/4 px-3 py-2 text-[12.5px] text-mut"
    >
      <BookCover book={book} w={22} h={30} tiltX={0} tiltY={0} interactive={false} />
      <span className="min-w-0 flex-1">
        از کتاب <b className="text-ink">{bookShortTitle(book)}</b>
        {isElsewhere && (
          <span className="mt-0.5 flex items-center gap-1">
            <Icon name="swap" size={13} strokeWidth={2.2} />
            dazo می‌ره سراغ این کتاب
          </span>
        )}
      </span>
    </div>
  )
}
