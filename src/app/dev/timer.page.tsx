import { useState } from 'react'
import { TimerDial, type TimerDialProps } from '@/study/timer/dial/TimerDial'
import { AfarinCoin } from '@/ui/brand/AfarinCoin'
import { EmberFlame } from '@/ui/marks/EmberFlame'

const rest = { running: false, paused: false, endsAt: null, rounds: 0, roundsDone: 0 }
const minuteSeconds = 60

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
      secondsLeft: 25 * minuteSeconds,
      totalSeconds: 25 * minuteSeconds,
      status: 'تا آخر بری ۵۰ آفرین',
      statusIcon: <AfarinCoin size={14} />,
    },
    'پومودورو، روشن': {
      ...cycle,
      ...running(17 * minuteSeconds + 23),
      phase: 'focus',
      totalSeconds: 25 * minuteSeconds,
    },
    'پومودورو، ایستاده': {
      ...rest,
      ...cycle,
      paused: true,
      phase: 'focus',
      secondsLeft: 6 * minuteSeconds,
      totalSeconds: 25 * minuteSeconds,
    },
    'استراحت، آماده': {
      ...rest,
      rounds: 4,
      roundsDone: 2,
      phase: 'short',
      secondsLeft: 5 * minuteSeconds,
      totalSeconds: 5 * minuteSeconds,
    },
    'استراحت، روشن': {
      rounds: 4,
      roundsDone: 2,
      ...running(3 * minuteSeconds),
      phase: 'short',
      totalSeconds: 5 * minuteSeconds,
    },
    'استراحت بلند': { rounds: 4, roundsDone: 0, ...running(40), phase: 'long', totalSeconds: 15 * minuteSeconds },
    'تایمر، آماده': {
      ...rest,
      phase: 'focus',
      label: 'تایمر',
      secondsLeft: 15 * minuteSeconds,
      totalSeconds: 15 * minuteSeconds,
      status: 'زیر ۲۰ دقیقه شعله نداره',
      statusIcon: <EmberFlame size={13} tone="cold" />,
    },
    'تایمر، روشن': {
      rounds: 0,
      roundsDone: 0,
      ...running(125 * minuteSeconds),
      phase: 'focus',
      label: 'تایمر',
      totalSeconds: 180 * minuteSeconds,
    },
    'کرنومتر، روشن': {
      rounds: 0,
      roundsDone: 0,
      ...running(600),
      phase: 'focus',
      label: 'کرنومتر',
      totalSeconds: 25 * minuteSeconds,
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
