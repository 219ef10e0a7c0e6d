import { useState } from 'react'
import { toPersianDigits } from '@/core/format/persian'
import { Button } from '@/ui/controls/Button'
import { StudyDrawer } from '@/ui/sheet/StudyDrawer'
import { SheetHeader } from '@/ui/surfaces/SheetHeader'
import { setCountdownMinutes } from '../../data/store/studyActions'
import { CompactStepper } from './CompactStepper'
import { countdownHint, stepCountdown } from './countdownSteps'

interface CustomCountdownSheetProps {
  open: boolean
  /** The stored length. */
  minutes: number
  onClose: () => void
}

export function CustomCountdownSheet({ open, minutes, onClose }: CustomCountdownSheetProps) {
  const [given, setGiven] = useState({ open, minutes })
  const [value, setValue] = useState(minutes)
  if (given.open !== open || given.minutes !== minutes) {
    setGiven({ open, minutes })
    // What it shows stays while it closes.
    if (open) setValue(minutes)
  }

  function save() {
    void setCountdownMinutes(value)
    onClose()
  }

  return (
    <StudyDrawer open={open} onOpenChange={next => !next && onClose()} title="تایمر دلخواه" layer={140}>
      <SheetHeader title="تایمر دلخواه" onClose={onClose} />
      <div className="flex flex-col gap-6 px-4.5 pt-3 pb-5">
        <CompactStepper
          value={`${toPersianDigits(value)} دقیقه`}
          hint={countdownHint(value)}
          onDec={() => setValue(stepCountdown(value, -1))}
          onInc={() => setValue(stepCountdown(value, 1))}
        />
        <Button size="lg" block onClick={save}>
          همین باشه
        </Button>
      </div>
    </StudyDrawer>
  )
}
