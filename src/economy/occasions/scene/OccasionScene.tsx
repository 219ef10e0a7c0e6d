import { sparkFlameVideo } from '@/ui/brand/brandVideo'
import { SparkFlame } from '@/ui/brand/SparkFlame'
import { SparkIcon } from '@/ui/brand/SparkIcon'
import { mergeClassNames } from '@/ui/mergeClassNames'
import type { OccasionTheme } from './occasionThemes'
import css from './scene.module.css'

/** Where each spark ends and how large it is, in fractions of the scene's size. `turn` is in degrees. */
const sparks = [
  { x: -0.62, y: -0.7, turn: -40, delayMs: 0, glyph: 0.13 },
  { x: -0.38, y: -0.98, turn: 25, delayMs: 60, glyph: 0.1 },
  { x: -0.08, y: -1.12, turn: -15, delayMs: 20, glyph: 0.15 },
  { x: 0.2, y: -1.02, turn: 35, delayMs: 90, glyph: 0.11 },
  { x: 0.46, y: -0.8, turn: -30, delayMs: 40, glyph: 0.14 },
  { x: 0.66, y: -0.5, turn: 50, delayMs: 120, glyph: 0.1 },
  { x: -0.72, y: -0.32, turn: 20, delayMs: 150, glyph: 0.09 },
  { x: 0.04, y: -0.82, turn: 0, delayMs: 180, glyph: 0.08 },
]

interface OccasionSceneProps {
  theme: OccasionTheme
  /** The side of the square, in px. */
  size: number
  open: boolean
  shaking?: boolean
  /** A still scene neither bobs nor flickers. */
  still?: boolean
  halo?: boolean
}

/** The occasion's chest on its glowing floor. */
export function OccasionScene({ theme, size, open, shaking = false, still = false, halo = true }: OccasionSceneProps) {
  const { Hero, glow, opening, ground = 0.97 } = theme
  const isResting = !still && !shaking
  const openFlag = open || undefined
  return (
    <div aria-hidden dir="ltr" className={css.scene} style={{ '--size': `${size}px`, '--glow': glow }}>
      {halo && <div className={mergeClassNames(css.halo, !still && css.flicker)} data-open={openFlag} />}
      <div className={mergeClassNames(css.floor, isResting && css.shadow)} style={{ '--ground': ground }}>
        <div className={mergeClassNames(css.pool, !still && css.candle)} />
      </div>
      <div className={mergeClassNames(css.layer, shaking && css.shake, isResting && css.bob)}>
        <Hero open={open} size={size} />
        {opening !== undefined && (
          <div className={css.beam} data-open={openFlag} style={{ '--opening': opening }}>
            {open && <SparkFlame height={Math.round(0.42 * size)} video={sparkFlameVideo} />}
          </div>
        )}
      </div>
      {open && <Sparks size={size} />}
    </div>
  )
}

const Sparks = ({ size }: { size: number }) =>
  sparks.map(({ x, y, turn, delayMs, glyph }) => (
    <span
      key={delayMs}
      className={css.spark}
      style={{ '--x': `${x * size}px`, '--y': `${y * size}px`, '--turn': `${turn}deg`, animationDelay: `${delayMs}ms` }}
    >
      <SparkIcon size={glyph * size} />
    </span>
  ))
