import { toPersianDigits } from '@/core/format/persian'
import { AfarinCoin } from '@/ui/brand/AfarinCoin'
import { EmberFlame } from '@/ui/marks/EmberFlame'
import type { FocusRules } from '../../data/records/preferences'
import type { TimerState } from '../../data/records/timer'
import { useStudyStore } from '../../data/store/studyStore'
import { type TimerClockReading, useSlowTimerClock } from '../useTimerClock'
import { rewardAfarinLine, rewardFlameLine } from './rewardLines'
import { TimerDial } from './TimerDial'

interface TimerStateDialProps {
  timer: TimerState
  /** The number of rounds in a pomodoro cycle. It is 0 for the other kinds of timer. */
  rounds: number
  roundsDone: number
}

/** The dial of the student's own timer. */
export function TimerStateDial({ timer, rounds, roundsDone }: TimerStateDialProps) {
  const rules = useStudyStore(state => state.rules)
  const clock = useSlowTimerClock(timer)
  const { mode, phase, status } = timer
  return (
    <TimerDial
      phase={phase}
      secondsLeft={clock.ringLeft}
      totalSeconds={clock.ringTotal}
      running={status === 'running'}
      paused={status === 'paused'}
      endsAt={clock.ringEndsAt}
      rounds={rounds}
      roundsDone={roundsDone}
      displaySeconds={clock.display}
      countUp={clock.countUp}
      fixed={clock.countUp}
      label={phase === 'focus' ? focusLabels[mode] : undefined}
      {...statusOf(timer, clock, rules)}
    />
  )
}

const focusLabels: Partial<Record<TimerState['mode'], string>> = { countdown: 'تایمر', stopwatch: 'کرنومتر' }

/** Before a focus round the reward that it promises; the dial has its own words for the rest. */
function statusOf(timer: TimerState, { countUp, block }: TimerClockReading, rules: FocusRules) {
  if (timer.status === 'idle' && timer.phase === 'focus') {
    const afarin = rewardAfarinLine(timer, rules)
    if (afarin) return { status: afarin, statusIcon: <AfarinCoin size={14} /> }
    const { text, lit } = rewardFlameLine(timer, rules)
    return { status: text, statusIcon: <EmberFlame size={13} tone={lit ? 'ember' : 'cold'} /> }
  }
  if (countUp && timer.status === 'running') return { status: `بلوک ${toPersianDigits(block)}` }
  return {}
}
