import type { CSSProperties } from 'react'
import { mergeClassNames } from '@/ui/mergeClassNames'
import { vesselFloor, type vesselLevels } from '../vesselLevels'
import type { PourMove } from '../vesselPour'
import { PourLayer } from './PourLayer'
import css from './velmorVessel.module.css'

/** A wave of 40 units, six times over, so that a layer that moves by one of them never ends. */
function wave(y: number, height: number) {
  const period = `c6.5 ${-height} 13.5 ${-height} 20 0c6.5 ${height} 13.5 ${height} 20 0`
  return `M-80 ${y}${period.repeat(6)}`
}
const filled = (line: string) => `${line}V160H-80Z`

const star = (x: number, y: number) =>
  `M${x} ${y - 2.6}Q${x} ${y} ${x + 1.95} ${y}Q${x} ${y} ${x} ${y + 1.7}Q${x} ${y} ${x - 1.95} ${y}Q${x} ${y} ${x} ${y - 2.6}Z`

const bubbles = [
  { x: 30, r: 1.6, delaySeconds: 0, durationSeconds: 2.6 },
  { x: 46, r: 1.2, delaySeconds: 0.8, durationSeconds: 3.1 },
  { x: 53, r: 1.8, delaySeconds: 1.6, durationSeconds: 2.2 },
  { x: 24, r: 1.1, delaySeconds: 1.2, durationSeconds: 2.9 },
  { x: 39, r: 1.4, delaySeconds: 2.1, durationSeconds: 2.4 },
  { x: 58, r: 1, delaySeconds: 0.4, durationSeconds: 3.4 },
]

const twinkles = [
  { x: 24, depth: 0.22, delaySeconds: 0 },
  { x: 50, depth: 0.52, delaySeconds: 0.9 },
  { x: 34, depth: 0.8, delaySeconds: 1.7 },
  { x: 56, depth: 0.08, delaySeconds: 2.4 },
]

type VesselSize = 'full' | 'mid' | 'mini'

interface LevelProps {
  levels: ReturnType<typeof vesselLevels>
  size: VesselSize
  /** Whether the waves move. */
  live: boolean
  /** The prefix of the ids of the flask's gradients. */
  id: string
}

/** The free allowance, light, on top of the reserve, deep. */
export function VesselLiquid({ moves, ...props }: LevelProps & { moves: { contents?: PourMove; free?: PourMove } }) {
  const { freeHeight, reserveHeight } = props.levels
  return (
    <PourLayer move={moves.contents}>
      {freeHeight > 0 && (
        <PourLayer move={moves.free}>
          <FreeLevel {...props} />
        </PourLayer>
      )}
      {reserveHeight > 0 && <ReserveLevel {...props} />}
    </PourLayer>
  )
}

function FreeLevel({ levels, size, live, id }: LevelProps) {
  const y = levels.freeSurface
  const paint = `url(#${id}free)`
  const isMini = size === 'mini'
  return (
    <>
      {!isMini && (
        <path d={filled(wave(y - 1.2, 2.2))} fill={paint} opacity=".45" className={live ? css.waveBack : undefined} />
      )}
      <path d={filled(wave(y, isMini ? 1.6 : 2.6))} fill={paint} className={live ? css.wave : undefined} />
      {!isMini && (
        <path
          d={wave(y + 1.2, 2.6)}
          stroke="#FFFFFF"
          strokeWidth="1.1"
          opacity=".35"
          className={live ? css.wave : undefined}
        />
      )}
    </>
  )
}

function ReserveLevel({ levels, size, live, id }: LevelProps) {
  const { reserveSurface: y, reserveHeight } = levels
  const paint = `url(#${id}reserve)`
  const isMini = size === 'mini'
  const isCovered = levels.freeHeight > 0
  const flow = live ? (isCovered ? css.waveSlow : css.wave) : undefined
  return (
    <>
      {!isCovered && !isMini && (
        <path d={filled(wave(y - 1.2, 2.2))} fill={paint} opacity=".45" className={live ? css.waveBack : undefined} />
      )}
      <path d={filled(wave(y, isCovered ? 1.1 : isMini ? 1.6 : 2.6))} fill={paint} className={flow} />
      {isCovered && <path d={wave(y, 1.1)} stroke="var(--vm-bg)" strokeWidth="1.6" opacity=".55" className={flow} />}
      {isCovered && !isMini && (
        <path d={wave(y + 1.4, 1.1)} stroke="#B8F03C" strokeWidth=".8" opacity=".5" className={flow} />
      )}
      {!isMini && (
        <ellipse
          cx="40"
          cy={(y + vesselFloor) / 2}
          rx="26"
          ry={Math.max(6, reserveHeight / 2 - 2)}
          fill={`url(#${id}glow)`}
        />
      )}
      {size === 'full' &&
        twinkles.map(({ x, depth, delaySeconds }) => (
          <path
            key={x}
            d={star(x, y + 6 + depth * Math.max(4, reserveHeight - 10))}
            fill="#D9FFB0"
            className={mergeClassNames(css.twinkle, live && css.tw)}
            style={{ animationDelay: `${delaySeconds}s` }}
          />
        ))}
    </>
  )
}

export function VesselBubbles({ surface, size, width }: { surface: number; size: VesselSize; width: number }) {
  const growth = { full: 1, mid: 1.15, mini: (0.32 * 80) / width }[size]
  return bubbles.slice(0, size === 'mini' ? 2 : 6).map(({ x, r, delaySeconds, durationSeconds }) => (
    <circle
      key={x}
      cx={x}
      cy="134"
      r={r * growth}
      fill="#FFFFFF"
      fillOpacity={size === 'mini' ? 0.4 : 0.55}
      className={css.bub}
      style={
        {
          '--rise': `${-Math.max(8, 128 - surface)}px`,
          animationDuration: `${durationSeconds}s`,
          animationDelay: `${delaySeconds}s`,
        } as CSSProperties
      }
    />
  ))
}
