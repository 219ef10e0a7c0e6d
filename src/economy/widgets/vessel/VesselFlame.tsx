import type { CSSProperties } from 'react'
import { mergeClassNames } from '@/ui/mergeClassNames'
import css from './velmorVessel.module.css'

const embers = [
  { dx: -14, dy: -34, r: 1.6, delaySeconds: 0 },
  { dx: 11, dy: -40, r: 1.3, delaySeconds: 0.08 },
  { dx: -5, dy: -48, r: 1.1, delaySeconds: 0.16 },
  { dx: 17, dy: -26, r: 1.4, delaySeconds: 0.05 },
  { dx: -19, dy: -22, r: 1.2, delaySeconds: 0.12 },
]

/** The flame on the surface, drawn about its foot. */
export function VesselFlame({
  id,
  surface,
  scale,
  live,
}: {
  id: string
  surface: number
  scale: number
  live: boolean
}) {
  return (
    <g className={css.foot} transform={`translate(40 ${surface}) scale(${scale})`}>
      <ellipse
        cy="-6"
        rx="16"
        ry="11"
        fill={`url(#${id}halo)`}
        className={mergeClassNames(css.glowing, live && css.halo)}
      />
      <path d="M-6 0Q-6.5-8 1-17Q7-8 6 0Q0 3-6 0Z" fill="#FF8A3D" className={live ? css.flick : undefined} />
      <path d="M-3 0Q-3.2-5 .5-10Q3.6-5 3 0Q0 1.5-3 0Z" fill="#FFC24D" className={live ? css.flick2 : undefined} />
    </g>
  )
}

/** Sparks that fly off when velmor burns. */
export const VesselEmbers = ({ surface, isMini }: { surface: number; isMini: boolean }) =>
  embers.map(({ dx, dy, r, delaySeconds }, index) => (
    <circle
      key={dx}
      cx={40 + 0.3 * dx}
      cy={surface - 8}
      r={r * (isMini ? 1.6 : 1)}
      fill={index ? '#FFC24D' : '#FF8A3D'}
      className={css.ember}
      style={{ '--dx': `${dx}px`, '--dy': `${dy}px`, animationDelay: `${delaySeconds}s` } as CSSProperties}
    />
  ))
