import { useId, useRef } from 'react'
import { useLatestCallback } from '@/ui/activity/useLatestCallback'
import { dial, dialGeometry } from '../../shared/timerDialGeometry'
import { type ClockMotion, useClockMotion } from '../clockMotion'
import css from './TimerDial.module.css'
import { type RingAim, useRing } from './useRing'

/** From the top clockwise, so that its dashes begin there. */
const ringPath = `M${dial.center} ${dial.center - dial.radius}a${dial.radius} ${dial.radius} 0 1 1 0 ${2 * dial.radius}a${dial.radius} ${dial.radius} 0 1 1 0-${2 * dial.radius}`

const sparkle: ClockMotion = {
  keyframes: [
    { transform: 'scale(1)', opacity: 0.2, easing: 'ease-in-out' },
    { transform: 'scale(1.35)', opacity: 0.75, easing: 'ease-in-out' },
    { transform: 'scale(1)', opacity: 0.2 },
  ],
  seconds: 2,
}

/** The arc and what rides on its end, moved past React. */
export function DialRing(aim: RingAim) {
  const gradient = useId()
  const arcs = useRef<SVGGElement>(null)
  const glint = useRef<SVGPathElement>(null)
  const head = useRef<HTMLDivElement>(null)
  const spark = useRef<HTMLSpanElement>(null)

  const draw = useLatestCallback((left: number) => {
    const { arcOffset, headLength, headTurn, headOpacity } = dialGeometry(left)
    arcs.current!.style.strokeDashoffset = `${arcOffset}`
    // The round end of an empty arc would stay behind as a dot.
    arcs.current!.style.visibility = left > 0 ? '' : 'hidden'
    glint.current!.style.strokeDasharray = `${headLength} ${dial.circumference}`
    glint.current!.style.strokeDashoffset = `${headLength - dial.circumference}`
    head.current!.style.transform = `rotate(${headTurn}deg)`
    head.current!.style.opacity = `${headOpacity}`
  })
  useRing(draw, head, aim)
  useClockMotion(spark, sparkle, aim.isHidden ? null : aim.endsAt)

  const viewBox = `0 0 ${dial.size} ${dial.size}`
  return (
    <>
      <svg viewBox={viewBox} className={css.face} aria-hidden>
        <linearGradient id={gradient} x2="1" y2="1">
          <stop className={css.from} />
          <stop offset="1" className={css.to} />
        </linearGradient>
        <g ref={arcs} className={css.arcs} strokeDasharray={dial.circumference}>
          <path d={ringPath} className={css.halo} />
          <path d={ringPath} className={css.arc} stroke={`url(#${gradient})`} />
        </g>
      </svg>
      {/* Drawn at the top, and turned to its place. */}
      <div ref={head} className={css.head}>
        <svg viewBox={viewBox} className={css.face} aria-hidden>
          <path ref={glint} d={ringPath} className={css.headGlint} />
        </svg>
        <span ref={spark} className={css.spark} />
        <span className={css.dot} />
      </div>
    </>
  )
}
