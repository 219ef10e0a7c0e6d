/*
 * Shows the result as a ring that fills up around a number that counts up. The arc and the number
 * animate separately, but share one duration and one easing so that they move alike. The points
 * behind the percentage stand below the number.
 */
import { useEffect, useState } from 'react'
import { toPersianDigits } from '@/core/format/persian'
import { useReducedMotion } from '@/ui/env/signals'
import { CountUp } from '@/ui/indicators/CountUp'
import { m } from '@/ui/motion/m'
import type { QuizAnalysis } from '../quizRecords'

const radius = 34
/**
 * The circumference, about 213.6. The arc is a single dash of this length, and shifting the dash
 * hides a part of it.
 */
const length = 2 * Math.PI * radius
const seconds = 1.1
const ease = [0.22, 0.8, 0.3, 1] as const
/**
 * Shared by the track and the arc, so that they lie exactly on each other. With half the stroke
 * the ring reaches 38.5 from the centre at 44, which fits the 88 wide view box.
 */
const circle = { cx: 44, cy: 44, r: radius, strokeWidth: 9 }

export function ScoreRing({ percent, scoreSum, total }: Pick<QuizAnalysis, 'percent' | 'scoreSum' | 'total'>) {
  // The number counts from one value to the next, so it has to begin at 0.
  const [counted, setCounted] = useState(0)
  useEffect(() => setCounted(percent), [percent])
  return (
    <div className="relative grid size-22 shrink-0 place-items-center">
      <svg aria-hidden viewBox="0 0 88 88" fill="none" className="absolute inset-0 -rotate-90">
        <circle {...circle} stroke="var(--vm-hover)" />
        <RingArc percent={percent} />
      </svg>
      <p className="relative flex flex-col items-center gap-0.5 leading-tight">
        <CountUp
          value={counted}
          duration={seconds}
          ease={ease}
          prefix="٪"
          className="font-black text-[19px] text-ink"
        />
        <span className="font-bold text-[10.5px] text-mut">
          {toPersianDigits(`${String(scoreSum).replace('.', '٫')} از ${total}`)}
        </span>
      </p>
    </div>
  )
}

function RingArc({ percent }: { percent: number }) {
  // The hook has to run before the early return, as React needs the same hooks on each render.
  const still = useReducedMotion()
  // A round end would show as a dot on an empty ring.
  if (percent <= 0) return null
  // At 75 percent the offset ends near 53.4, which leaves three quarters of the dash visible. With
  // reduced motion, initial is false and the arc is drawn at its final length at once.
  return (
    <m.circle
      {...circle}
      stroke="var(--vm-brand-mark)"
      strokeLinecap="round"
      strokeDasharray={length}
      initial={!still && { strokeDashoffset: length }}
      animate={{ strokeDashoffset: length * (1 - percent / 100) }}
      transition={{ duration: seconds, ease, delay: 0.15 }}
    />
  )
}
