/*
 * Shows how long the student has focused on one book. The total comes from the study summary, the
 * week from the streak hook, and the recent sessions from this device's history, so the figures
 * need not add up to each other. If loading is over and there is nothing to show, an invitation to
 * start a focus round takes the place of the cards.
 */
import { formatMinutesLong, formatMinutesShort } from '@/core/format/durations'
import { toPersianDigits } from '@/core/format/persian'
import { formatPersianDayMonth, formatRelativeDay } from '@/core/format/times'
import type { BookRecord } from '@/core/nav/bookRecord'
import { useLocalDay } from '@/core/time/useLocalDay'
import { useBookStudySummary } from '@/study/data/days/bookSummary'
import { useStreakWeek, type WeekDay } from '@/study/room/streak/useStreakWeek'
import { EndRoundSwitchSheet } from '@/study/timer/pickers/EndRoundSwitchSheet'
import { Button } from '@/ui/controls/Button'
import { Icon } from '@/ui/icons/Icon'
import { Card } from '@/ui/surfaces/Card'
import { EmptyState } from '@/ui/surfaces/EmptyState'
import { ListRow } from '@/ui/surfaces/ListRow'
import { SectionHeading } from '@/ui/surfaces/SectionHeading'
import { useBookFocus } from '../../controls/useBookFocus'
import { WeekBars } from '../../controls/WeekBars'
import { type BookFocusEntry, useBookFocusHistory } from './bookFocusHistory'

interface FocusTimeSectionProps {
  book: BookRecord
  onFocus: () => void
}

export function FocusTimeSection({ book, onFocus }: FocusTimeSectionProps) {
  const { data: summary, isLoading } = useBookStudySummary(book.id)
  const today = useLocalDay()
  // A book without a catalogue id passes an empty list here instead of undefined.
  const week = useStreakWeek(0, book.entityId ?? [])
  const { days, since, recent } = useBookFocusHistory(book.entityId)
  // A missing summary counts as zero. Rounding turns 90 seconds into 2 minutes and 29 seconds into
  // 0.
  const minutes = Math.round((summary?.focus_seconds ?? 0) / 60)
  // Zero minutes alone don't prove that there was no focus: the summary may still be loading, or a
  // local session may be missing from it or too short to round up to a minute. This return has to
  // stay below the hooks, which must run in each render.
  if (!isLoading && minutes === 0 && !recent.length) return <NoFocusYet book={book} onFocus={onFocus} />

  // Local sessions give the number of distinct days and the date of the oldest one. Without them
  // the summary's last study time is used, and if that is missing too, the line is left out.
  const period =
    since === null
      ? summary?.last_studied_at && `آخرین مطالعه: ${formatRelativeDay(summary.last_studied_at, today)}`
      : `در ${toPersianDigits(days)} روز، از ${formatPersianDayMonth(since)}`
  return (
    <>
      <Card tone="brand" pad="lg" className="text-center text-[12px] text-mut">
        <p>روی این کتاب</p>
        <p className="my-1 font-black text-[26px] text-ink">{isLoading ? '…' : formatMinutesLong(minutes)}</p>
        {period && <p>{period}</p>}
      </Card>
      <div className="grid grid-cols-2 gap-3">
        <MinutesTile label="این هفته" minutes={week.weekMinutes} />
        <MinutesTile label="امروز" minutes={week.todayMinutes} />
      </div>
      <WeekChart days={week.days} />
      {recent.length > 0 && (
        <section className="mt-2 flex flex-col gap-2">
          <SectionHeading>جلسه‌های اخیر</SectionHeading>
          <Card pad="none" className="px-3.5">
            {recent.map(session => (
              <FocusSessionRow key={session.id} session={session} />
            ))}
          </Card>
        </section>
      )}
      <p className="px-4 text-center text-[11px] text-faint leading-6">
        کل زمان از همهٔ دستگاه‌هایت است؛ هفته و جلسه‌ها فعلاً فقط از همین دستگاه.
      </p>
    </>
  )
}

/**
 * As a component of its own, it calls `useBookFocus` only while the empty state is on screen. The
 * same call supplies the button's action and the props of the sheet for switching rounds, so the
 * two must stay together.
 */
function NoFocusYet({ book, onFocus }: FocusTimeSectionProps) {
  const { focus, endRound } = useBookFocus(book, onFocus)
  return (
    <>
      <EmptyState
        visual={
          <span className="grid size-18 place-items-center rounded-full bg-ember-quiet text-ember-text">
            <Icon name="timer" size={32} />
          </span>
        }
        title="هنوز روی این کتاب تمرکز نکرده‌ای"
        body="یک پومودوروی ۲۵ دقیقه‌ای شروع کن؛ زمانش همینجا جمع می‌شود."
        action={
          <Button pill icon={<Icon name="timer" size={18} />} onClick={focus}>
            شروع تمرکز
          </Button>
        }
      />
      <EndRoundSwitchSheet {...endRound} />
    </>
  )
}

function MinutesTile({ label, minutes }: { label: string; minutes: number }) {
  return (
    <Card>
      <p className="text-[12px] text-mut">{label}</p>
      <p className="font-black text-[19px] text-ink">{formatMinutesShort(minutes)}</p>
    </Card>
  )
}

/**
 * The image role and its label present the chart to screen readers as one picture. Bars and
 * captions are both made from `days`, which keeps their order the same. The captions are keyed by
 * label, so labels must differ within the week.
 */
function WeekChart({ days }: { days: readonly WeekDay[] }) {
  return (
    <Card pad="lg" role="img" aria-label="دقیقهٔ مطالعهٔ این کتاب در روزهای این هفته">
      <WeekBars days={days} least={4} className="h-28 gap-3" />
      <div className="mt-2 flex gap-3 text-center text-[11.5px] *:flex-1">
        {days.map(({ label, isToday }) => (
          <span key={label} className={isToday ? 'font-black text-ink' : 'text-faint'}>
            {label}
          </span>
        ))}
      </div>
    </Card>
  )
}

/**
 * The minutes are passed on unrounded, unlike the total above: a session of 90 seconds gives the
 * formatter 1.5.
 */
function FocusSessionRow({ session: { at, seconds, full } }: { session: BookFocusEntry }) {
  return (
    <ListRow
      leading={<Icon name="timer" className="shrink-0 text-ember-text" />}
      title={formatRelativeDay(at, useLocalDay())}
      subtitle={full ? 'پومودوروی کامل' : 'جلسهٔ کوتاه'}
      trailing={<span className="font-black text-[13px] text-ink">{formatMinutesShort(seconds / 60)}</span>}
    />
  )
}
