import { type ReactNode, useId, useRef, useState } from 'react'
import { clamp } from '@/core/clamp'
import type { TimerPhase } from '@/study/data/records/records'
import { dial, dialGeometry } from '@/study/shared/timerDialGeometry'
import { pad2Persian } from '@/study/shared/timerFormat'
import { dialPhaseLabels } from '@/study/shared/timerKinds'
import { useLatestCallback } from '@/ui/activity/useLatestCallback'
import { useInView } from '@/ui/activity/visibility'
import { useReducedMotion } from '@/ui/env/signals'
import { Icon } from '@/ui/icons/Icon'
import { mergeClassNames } from '@/ui/mergeClassNames'
import { DialDigits } from './DialDigits'
import { DialStatus } from './DialStatus'
import { DialTicks } from './DialTicks'
import { RoundDots } from './RoundDots'
import css from './TimerDial.module.css'
import { useAwake } from './useAwake'
import { useDialSeconds } from './useDialSeconds'
import { useRing } from './useRing'

export interface TimerDialProps {
  phase: TimerPhase
  /** At the moment of drawing; from there on a running dial goes by itself. */
  secondsLeft: number
  /** Of a full ring. */
  totalSeconds: number
  running: boolean
  paused: boolean
  /** When the ring is empty, in ms; counts while running. */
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

/** From the top clockwise, so that its dashes begin there. */
const ringPath = `M${dial.center} ${dial.center - dial.radius}a${dial.radius} ${dial.radius} 0 1 1 0 ${2 * dial.radius}a${dial.radius} ${dial.radius} 0 1 1 0-${2 * dial.radius}`

function clockTime(instant: number) {
  const time = new Date(instant)
  return `${pad2Persian(time.getHours())}:${pad2Persian(time.getMinutes())}`
}

function defaultStatus(endsAt: number | null, paused: boolean) {
  if (endsAt !== null) return `تا ساعت ${clockTime(endsAt)}`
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
  const isAwake = useAwake(`${phase} ${running} ${inView}`)
  const isLive = running && isAwake && inView && !isStill
  const endTime = running ? endsAt : null
  const target = fixed || totalSeconds <= 0 ? 1 : clamp(secondsLeft / totalSeconds)
  const ripples = useChangeCount(phase)
  const digits = useRef<HTMLDivElement>(null)
  const hand = useRef<HTMLSpanElement>(null)
  useDialSeconds(digits, hand, {
    display: displaySeconds,
    left: secondsLeft,
    endsAt: endTime,
    countUp,
    isHidden: !inView,
    isLive,
  })

  return (
    <div
      ref={root}
      className={css.dial}
      data-phase={phase}
      data-state={running ? 'running' : paused ? 'paused' : 'idle'}
      data-live={isLive || undefined}
    >
      <div className={css.glow}>
        <div className={mergeClassNames(css.aura, isLive && css.breathing)} />
      </div>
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
        <DialDigits row={digits} hasHours={displaySeconds >= 3600} />
        <DialStatus text={status ?? defaultStatus(endTime, paused)} icon={statusIcon} />
        <RoundDots rounds={rounds} done={roundsDone} isFocus={phase === 'focus'} />
      </div>
      <Ring
        target={target}
        endsAt={fixed ? null : endTime}
        totalSeconds={totalSeconds}
        isHidden={!inView}
        isStill={isStill}
        isLive={isLive}
      />
      {!isStill && (
        <div className={css.orbit}>
          <span ref={hand} className={css.hand} />
        </div>
      )}
    </div>
  )
}

function useChangeCount(value: unknown) {
  const [seen, setSeen] = useState({ value, changes: 0 })
  if (seen.value !== value) setSeen({ value, changes: seen.changes + 1 })
  return seen.changes
}

interface RingProps {
  target: number
  endsAt: number | null
  totalSeconds: number
  isHidden: boolean
  isStill: boolean
  isLive: boolean
}

/** The arc and what rides on its end, moved past React. */
function Ring(aim: RingProps) {
  const gradient = useId()
  const arcs = useRef<SVGGElement>(null)
  const glint = useRef<SVGPathElement>(null)
  const head = useRef<HTMLDivElement>(null)

  const draw = useLatestCallback((left: number) => {
    const { arcOffset, headLength, headOffset, headOpacity, x, y } = dialGeometry(left)
    arcs.current!.style.strokeDashoffset = `${arcOffset}`
    // The round end of an empty arc would stay behind as a dot.
    arcs.current!.style.visibility = left > 0 ? '' : 'hidden'
    glint.current!.style.strokeDasharray = `${headLength} ${dial.circumference}`
    glint.current!.style.strokeDashoffset = `${headOffset}`
    glint.current!.style.strokeOpacity = `${headOpacity}`
    const share = (value: number) => `${((value - dial.center) / dial.size) * 100}%`
    head.current!.style.transform = `translate(${share(x)}, ${share(y)})`
    head.current!.style.opacity = `${headOpacity}`
  })
  useRing(draw, aim)

  return (
    <>
      <svg viewBox={`0 0 ${dial.size} ${dial.size}`} className={css.face} aria-hidden>
        <linearGradient id={gradient} x2="1" y2="1">
          <stop className={css.from} />
          <stop offset="1" className={css.to} />
        </linearGradient>
        <g ref={arcs} className={css.arcs} strokeDasharray={dial.circumference}>
          <path d={ringPath} className={css.halo} />
          <path d={ringPath} className={css.arc} stroke={`url(#${gradient})`} />
          <path ref={glint} d={ringPath} className={css.headGlint} />
        </g>
      </svg>
      <div ref={head} className={css.head}>
        <span className={mergeClassNames(css.spark, aim.isLive && css.sparkling)} />
        <span className={css.dot} />
      </div>
    </>
  )
}
