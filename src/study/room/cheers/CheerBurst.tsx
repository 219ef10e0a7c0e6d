import type { CSSProperties } from 'react'
import effects from '@/ui/motion/effects.module.css'
import { cheerColors } from '../data/cheers'
import { CheerBadge } from './CheerBadge'
import css from './cheers.module.css'

/** Where the eight sparks fly to: points on an ellipse around the centre, in px. */
const sparkOffsets = Array.from({ length: 8 }, (_, spark) => {
  const angle = (spark * Math.PI) / 4
  return { x: Math.round(36 * Math.cos(angle)), y: Math.round(28 * Math.sin(angle)) }
})

/** Plays once, over the element that holds it. A new key plays it again. */
export function CheerBurst({ kind }: { kind: string }) {
  return (
    <span aria-hidden className={effects.burst} style={{ '--spark': cheerColors(kind).from } as CSSProperties}>
      {sparkOffsets.map(({ x, y }) => (
        <span
          key={`${x} ${y}`}
          className={effects.spark}
          style={{ '--dx': `${x}px`, '--dy': `${y}px` } as CSSProperties}
        />
      ))}
      <span className={css.rise}>
        <CheerBadge kind={kind} size={36} />
      </span>
    </span>
  )
}
