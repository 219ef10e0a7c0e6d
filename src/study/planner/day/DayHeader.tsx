import type { ReactNode } from 'react'
import { formatMinutesLong } from '@/core/format/durations'
import { toPersianDigits } from '@/core/format/persian'
import { Button } from '@/ui/controls/Button'
import { Icon } from '@/ui/icons/Icon'
import { ProgressRing } from '@/ui/indicators/ProgressRing'
import { mergeClassNames } from '@/ui/mergeClassNames'
import { Card } from '@/ui/surfaces/Card'
import { formatDayLong, relativeDayLabel } from '../../data/days/calendar'
import type { DayLoad } from '../plannerTime'

interface DayHeaderProps {
  day: string
  today: string
  load: DayLoad
  studied: number
  children?: ReactNode
}

const isAllDone = ({ done, total }: DayLoad) => total > 0 && done === total

function stateText(day: string, today: string, load: DayLoad) {
  const { done, total } = load
  if (isAllDone(load)) return 'همه انجام شد'
  if (day < today) return `${done} از ${total} انجام شد`
  return day === today ? `${total - done} کار مونده` : `${total} کار چیدی`
}

export function DayHeader({ day, today, load, studied, children }: DayHeaderProps) {
  const { done, total, planned } = load
  return (
    // Today's has room for the next task also when all is done, or the list below would move up with the last tick.
    <Card className={mergeClassNames('flex flex-col justify-center gap-3', day === today && 'min-h-35.25')}>
      <div className="flex items-center gap-3">
        <div className="min-w-0 flex-1">
          <h2 className="font-black text-[16px] text-ink">
            {toPersianDigits(`${relativeDayLabel(day, today)}: ${stateText(day, today, load)}`)}
          </h2>
          <p className="mt-0.5 flex flex-wrap gap-x-3 text-[11.5px] text-mut">
            <span>{formatDayLong(day)}</span>
            <span>{`برنامه: ${formatMinutesLong(planned)}`}</span>
            {studied > 0 && <span className="font-bold text-brand-text">{`خوندی: ${formatMinutesLong(studied)}`}</span>}
          </p>
        </div>
        <span role="img" aria-label={toPersianDigits(`${done} از ${total} کار انجام شد`)} className="flex">
          <ProgressRing value={total && done / total} size={38} stroke={4}>
            {isAllDone(load) ? (
              <Icon name="check" size={16} strokeWidth={3} className="text-brand-text" />
            ) : (
              <span className="block font-extrabold text-[10px] text-ink">{toPersianDigits(`${done}/${total}`)}</span>
            )}
          </ProgressRing>
        </span>
      </div>
      {children}
    </Card>
  )
}

interface HeavyDayWarningProps {
  capacity: number
  /** How many tasks would move to the next day. */
  spill: number
  onSpill: () => void
}

export const HeavyDayWarning = ({ capacity, spill, onSpill }: HeavyDayWarningProps) => (
  // The lowest height leaves room for the button, or the list below would move up when a tick takes it away.
  <div className="flex min-h-13 items-center gap-2 rounded-vm-md bg-ember/10 p-2 ps-2.5 text-ember-text">
    <Icon name="warn" size={16} className="shrink-0" />
    <p className="flex-1 font-bold text-[12px]">{`برنامه سنگینه؛ وقت معمولت ${formatMinutesLong(capacity)}`}</p>
    {spill > 0 && (
      <Button size="xs" variant="ember" pill className="h-8" onClick={onSpill}>
        {`${toPersianDigits(spill)} کار به فردا`}
      </Button>
    )}
  </div>
)
