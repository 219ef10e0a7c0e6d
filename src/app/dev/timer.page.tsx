import { useState } from 'react'
import { TimerDial, type TimerDialProps } from '@/study/timer/dial/TimerDial'
import { AfarinCoin } from '@/ui/brand/AfarinCoin'
import { EmberFlame } from '@/ui/marks/EmberFlame'

const rest = { running: false, paused: false, endsAt: null, rounds: 0, roundsDone: 0 }
const minute = 60

function samples(now: number): Record<string, TimerDialProps> {
  const running = (secondsLeft: number) => ({
    running: true,
    paused: false,
    secondsLeft,
    endsAt: now + 1000 * secondsLeft,
  })
  const cycle = { rounds: 4, roundsDone: 1 }
  return {
    'پومودورو، آماده': {
      ...rest,
      ...cycle,
      phase: 'focus',
      secondsLeft: 25 * minute,
      totalSeconds: 25 * minute,
      status: 'تا آخر بری ۵۰ آفرین',
      statusIcon: <AfarinCoin size={14} />,
    },
    'پومودورو، روشن': { ...cycle, ...running(17 * minute + 23), phase: 'focus', totalSeconds: 25 * minute },
    'پومودورو، ایستاده': {
      ...rest,
      ...cycle,
      paused: true,
      phase: 'focus',
      secondsLeft: 6 * minute,
      totalSeconds: 25 * minute,
    },
    'استراحت، آماده': {
      ...rest,
      rounds: 4,
      roundsDone: 2,
      phase: 'short',
      secondsLeft: 5 * minute,
      totalSeconds: 5 * minute,
    },
    'استراحت، روشن': { rounds: 4, roundsDone: 2, ...running(3 * minute), phase: 'short', totalSeconds: 5 * minute },
    'استراحت بلند': { rounds: 4, roundsDone: 0, ...running(40), phase: 'long', totalSeconds: 15 * minute },
    'تایمر، آماده': {
      ...rest,
      phase: 'focus',
      label: 'تایمر',
      secondsLeft: 15 * minute,
      totalSeconds: 15 * minute,
      status: 'زیر ۲۰ دقیقه شعله نداره',
      statusIcon: <EmberFlame size={13} tone="cold" />,
    },
    'تایمر، روشن': {
      rounds: 0,
      roundsDone: 0,
      ...running(125 * minute),
      phase: 'focus',
      label: 'تایمر',
      totalSeconds: 180 * minute,
    },
    'کرنومتر، روشن': {
      rounds: 0,
      roundsDone: 0,
      ...running(600),
      phase: 'focus',
      label: 'کرنومتر',
      totalSeconds: 25 * minute,
      displaySeconds: 3725,
      countUp: true,
      fixed: true,
      status: 'بلوک ۳',
    },
  }
}

/** The dial in every kind and state. */
export default function TimerPage() {
  const [dials] = useState(() => samples(Date.now()))
  return (
    <main className="grid grid-cols-[repeat(auto-fit,minmax(320px,1fr))] gap-8 bg-bg p-8">
      {Object.entries(dials).map(([name, props]) => (
        <figure key={name} className="flex flex-col items-center gap-6 py-4">
          <TimerDial {...props} />
          <figcaption className="text-[12px] text-faint">{name}</figcaption>
        </figure>
      ))}
    </main>
  )
}
