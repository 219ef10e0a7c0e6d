import { type ReactNode, useRef } from 'react'
import { clamp } from '@/core/clamp'
import { clockTimeText } from '@/core/format/times'
import { useInView } from '@/ui/activity/visibility'
import { useReducedMotion } from '@/ui/env/signals'
import { Icon } from '@/ui/icons/Icon'
import { useChangeCount } from '@/ui/motion/useChangeCount'
import type { TimerPhase } from '../../data/records/timer'
import { dial } from '../../shared/timerDialGeometry'
import { dialPhaseLabels } from '../../shared/timerKinds'
import { type ClockMotion, useClockMotion } from '../clockMotion'
import { SecondsHand } from '../SecondsHand'
import { DialDigits } from './DialDigits'
import { DialRing } from './DialRing'
import { DialStatus } from './DialStatus'
import { DialTicks } from './DialTicks'
import { RoundDots } from './RoundDots'
import css from './TimerDial.module.css'

export interface TimerDialProps {
  phase: TimerPhase
  /** The seconds left at the time of the render. A running dial counts on by itself. */
  secondsLeft: number
  /** The seconds that a full ring stands for. */
  totalSeconds: number
  running: boolean
  paused: boolean
  /** When the ring will be empty, in ms since the epoch. Null unless the timer is running. */
  endsAt: number | null
  /** Dots under the time; 0 for none. */
  rounds: number
  roundsDone: number
  /** Shown in place of the seconds left. */
  displaySeconds?: number
  countUp?: boolean
  /** In place of the phase's name. */
  label?: string
  /** In place of the line that the dial has for each state. */
  status?: string
  statusIcon?: ReactNode
  /** The ring stays full. */
  fixed?: boolean
}

function defaultStatus(endsAt: number | null, paused: boolean) {
  if (endsAt !== null) return `تا ساعت ${clockTimeText(endsAt)}`
  return paused ? 'متوقف شده' : 'برای شروع آماده‌ای؟'
}

export function TimerDial({
  phase,
  secondsLeft,
  totalSeconds,
  running,
  paused,
  endsAt,
  rounds,
  roundsDone,
  displaySeconds = secondsLeft,
  countUp = false,
  label = dialPhaseLabels[phase],
  status,
  statusIcon,
  fixed = false,
}: TimerDialProps) {
  const root = useRef<HTMLDivElement>(null)
  const { inView } = useInView(root)
  const isStill = useReducedMotion()
  const endTime = running ? endsAt : null
  const seenUntil = inView ? endTime : null
  const manner = { isHidden: !inView, isStill }
  const target = fixed || totalSeconds <= 0 ? 1 : clamp(secondsLeft / totalSeconds)
  const ripples = useChangeCount(phase)

  return (
    <div
      ref={root}
      className={css.dial}
      data-phase={phase}
      data-state={running ? 'running' : paused ? 'paused' : 'idle'}
    >
      <Glow endsAt={seenUntil} />
      <svg viewBox={`0 0 ${dial.size} ${dial.size}`} className={css.face} aria-hidden>
        <circle cx={dial.center} cy={dial.center} r={dial.radius} className={css.track} />
        <DialTicks lit={Math.ceil(60 * target)} />
        {ripples > 0 && !isStill && (
          <circle key={ripples} cx={dial.center} cy={dial.center} r={dial.radius} className={css.ripple} />
        )}
      </svg>
      <div className={css.middle}>
        <span className={css.chip}>
          <Icon name={phase === 'focus' ? 'timer' : 'leaf'} size={13} strokeWidth={2.4} />
          <span className="label-middle">{label}</span>
        </span>
        <DialDigits display={displaySeconds} leftSeconds={secondsLeft} endsAt={endTime} countUp={countUp} {...manner} />
        <DialStatus text={status ?? defaultStatus(endTime, paused)} icon={statusIcon} />
        <RoundDots rounds={rounds} done={roundsDone} isFocus={phase === 'focus'} />
      </div>
      <DialRing target={target} endsAt={fixed ? null : endTime} totalSeconds={totalSeconds} {...manner} />
      {!isStill && (
        <div className={css.orbit}>
          <SecondsHand leftSeconds={secondsLeft} endsAt={seenUntil} className={css.hand} />
        </div>
      )}
    </div>
  )
}

const breathe: ClockMotion = {
  keyframes: [
    { transform: 'scale(1)', opacity: 1, easing: 'ease-in-out' },
    { transform: 'scale(0.92)', opacity: 0.62, easing: 'ease-in-out' },
    { transform: 'scale(1)', opacity: 1 },
  ],
  seconds: 4,
}

function Glow({ endsAt }: { endsAt: number | null }) {
  const aura = useRef<HTMLDivElement>(null)
  useClockMotion(aura, breathe, endsAt)
  return (
    <div className={css.glow}>
      <div ref={aura} className={css.aura} />
    </div>
  )
}
