import { useState } from 'react'
import { toPersianDigits } from '@/core/format/persian'
import { Button } from '@/ui/controls/Button'
import { FilterChip } from '@/ui/controls/FilterChip'
import { vibrate } from '@/ui/device/vibrate'
import { StudyDrawer } from '@/ui/sheet/StudyDrawer'
import { useOpeningKey } from '@/ui/sheet/useOpeningKey'
import { ScrollColumn } from '@/ui/surfaces/ScrollColumn'
import { SheetHeader } from '@/ui/surfaces/SheetHeader'
import { formatClockMinutes } from '../../plannerTime'
import { SheetFooter } from '../../sheets/sheetParts'
import { NumberWheel } from './NumberWheel'
import { minuteStep, openingTime, partOfDay, timePresets } from './startTimes'

interface TimePickerSheetProps {
  open: boolean
  /** The start time as HH:MM, if there is one. */
  time: string | null
  /** It is called just before `onClose`, with null if the student wants no start time. */
  onPick: (time: string | null) => void
  onClose: () => void
}

const title = 'ساعت شروع'

export function TimePickerSheet({ open, time, onPick, onClose }: TimePickerSheetProps) {
  const opening = useOpeningKey(open)
  return (
    <StudyDrawer open={open} onOpenChange={next => !next && onClose()} title={title} layer={160}>
      <SheetHeader title={title} subtitle="کِی شروعش کنی؟" onClose={onClose} />
      <TimePicker
        key={opening}
        time={time}
        onPick={picked => {
          onPick(picked)
          onClose()
        }}
      />
    </StudyDrawer>
  )
}

function TimePicker({ time, onPick }: Pick<TimePickerSheetProps, 'time' | 'onPick'>) {
  // The pick changes `time`, but the buttons must not change while the sheet slides away.
  const [hadTime] = useState(time !== null)
  const [{ hour, minute }, setValue] = useState(() => openingTime(time))
  const chosen = formatClockMinutes(60 * hour + minute)

  function change(part: { hour?: number; minute?: number }) {
    vibrate(6)
    setValue(value => ({ ...value, ...part }))
  }

  return (
    <>
      <ScrollColumn className="items-center gap-2 px-4.5">
        <output className="flex items-baseline gap-2">
          <span dir="ltr" className="font-black text-[34px] text-ink tabular-nums leading-tight">
            {toPersianDigits(chosen)}
          </span>
          <span className="w-12 font-extrabold text-[14px] text-brand-text">{partOfDay(hour)}</span>
        </output>
        <div dir="ltr" className="relative flex w-full max-w-65 items-center">
          <span className="absolute inset-x-0 h-12 rounded-vm-lg bg-brand-quiet inset-ring inset-ring-brand-mark/45" />
          <NumberWheel label="ساعت" count={24} step={1} value={hour} onChange={next => change({ hour: next })} />
          <span aria-hidden className="relative font-black text-[24px] text-ink">
            :
          </span>
          <NumberWheel
            label="دقیقه"
            count={60 / minuteStep}
            step={minuteStep}
            value={minute}
            onChange={next => change({ minute: next })}
          />
        </div>
        <div className="flex flex-wrap justify-center gap-1.5">
          {timePresets.map(preset => (
            <FilterChip
              key={preset.hour}
              tone="brand"
              className="px-3"
              selected={preset.hour === hour && minute === 0}
              onClick={() => change({ hour: preset.hour, minute: 0 })}
            >
              {preset.label}
            </FilterChip>
          ))}
        </div>
      </ScrollColumn>
      <SheetFooter>
        {hadTime && (
          <Button size="lg" variant="ghost" className="px-3.5" onClick={() => onPick(null)}>
            بدون ساعت
          </Button>
        )}
        <Button size="lg" className="flex-1" onClick={() => onPick(chosen)}>
          {`ساعت ${toPersianDigits(chosen)} باشه`}
        </Button>
      </SheetFooter>
    </>
  )
}
