import type { ReactNode } from 'react'
import { formatMinutesShort, studyTimeValue } from '@/core/format/durations'
import { toPersianDigits } from '@/core/format/persian'
import type { BookRecord } from '@/core/nav/bookRecord'
import { useBookStudySummary } from '@/study/data/days/bookSummary'
import { useStreakWeek } from '@/study/room/streak/useStreakWeek'
import { Icon } from '@/ui/icons/Icon'
import { WeekBars } from '../../controls/WeekBars'
import { ReadCountStrip } from '../../progress/ReadCountStrip'
import { chapterPages, readingSummary, readLevels } from '../../progress/readingSummary'
import type { BookStudyProgress } from '../../progress/useBookStudyProgress'
import { bookVolumes } from '../../store/volumes'
import { progressFoot } from '../bookPageView'

export function BookProgressCard({ progress, onOpen }: { progress: BookStudyProgress; onOpen: () => void }) {
  const { units, countOf } = progress
  const { readPages, totalPages } = readingSummary(units)
  const cells = Math.max(4, Math.floor(100 / Math.max(1, units.length)))
  const strip = units.map(unit => ({
    id: unit.id,
    pages: unit.total,
    levels: readLevels(chapterPages(unit), page => countOf(page, unit.resourceId), cells),
  }))
  const foot = progressFoot(units)
  return (
    <BookStatCard
      label="پیشرفت"
      value={toPersianDigits(readPages)}
      unit={`از ${toPersianDigits(totalPages)} صفحه`}
      visual={<ReadCountStrip chapters={strip} />}
      footIcon={foot.hasRounds && <Icon name="repeat" size={12} className="shrink-0 text-ember-text" />}
      foot={foot.text}
      onOpen={onOpen}
    />
  )
}

interface BookTimeCardProps {
  book: BookRecord
  books: readonly BookRecord[]
  onOpen: () => void
}

export function BookTimeCard({ book, books, onOpen }: BookTimeCardProps) {
  const summary = useBookStudySummary(book.id)
  const members = bookVolumes(book).map(volume => books.find(member => member.id === volume.memberBookId))
  const entityIds = [book, ...members].flatMap(each => each?.entityId ?? [])
  const { days, weekMinutes } = useStreakWeek(0, entityIds)
  // The week below it is rounded too, and would otherwise exceed it.
  const { value, unit } = studyTimeValue(60 * Math.round((summary.data?.focus_seconds ?? 0) / 60))
  return (
    <BookStatCard
      label="زمان مطالعه"
      value={summary.isLoading ? '…' : value}
      unit={summary.isLoading ? '' : unit}
      visual={<WeekBars days={days} least={12} className="h-6.5 gap-1" />}
      foot={weekMinutes > 0 ? `این هفته ${formatMinutesShort(weekMinutes)}` : 'این هفته هنوز نه'}
      onOpen={onOpen}
    />
  )
}

interface BookStatCardProps {
  label: string
  value: string
  unit: string
  visual: ReactNode
  footIcon?: ReactNode
  foot: string
  onOpen: () => void
}

function BookStatCard({ label, value, unit, visual, footIcon, foot, onOpen }: BookStatCardProps) {
  return (
    <button
      type="button"
      onClick={onOpen}
      className="press-98 flex min-w-0 flex-col gap-1.5 rounded-vm-xl bg-surf p-3.5 text-start shadow-vm-card"
    >
      <span className="flex items-center justify-between font-extrabold text-[12px] text-mut">
        {label}
        <Icon name="fwd" size={14} className="text-faint" />
      </span>
      <span className="truncate font-black text-[24px] text-ink leading-8">
        {value} <span className="font-bold text-[11.5px] text-faint">{unit}</span>
      </span>
      <div className="grid h-6.5 items-end">{visual}</div>
      <span className="mt-0.5 flex items-center gap-1 text-[11px] text-faint">
        {footIcon}
        <span className="truncate">{foot}</span>
      </span>
    </button>
  )
}
