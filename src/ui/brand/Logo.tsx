import { memo, useEffect, useRef, useState } from 'react'
import { useScreenActive } from '../env/screenActive'
import { useReducedMotion } from '../env/signals'
import { mergeClassNames } from '../mergeClassNames'
import styles from './Logo.module.css'
import { sparkPath, tailPath } from './logoArt'
import { type LogoMoment, type LogoTiming, playLogoMoments } from './logoMoments'

const embers = [
  { dx: 0, dy: -38, r: 4.2 },
  { dx: 26, dy: -22, r: 3.4 },
  { dx: -26, dy: -22, r: 3.4 },
  { dx: 30, dy: 3, r: 4 },
  { dx: -30, dy: 3, r: 4 },
  { dx: 20, dy: 17, r: 3 },
  { dx: -20, dy: 17, r: 3 },
]

const defaultTiming: LogoTiming = { start: 0, first: 1800, rest: 5000 }

type LogoProps = {
  size?: number
  /** Paints every part in this one colour. */
  mono?: string
  className?: string
  /** Empty where the logo is decoration. */
  label?: string
  /** Plays a short moment from time to time, and one at each tap. */
  alive?: boolean
  timing?: Partial<LogoTiming>
}

export const Logo = memo(function Logo({
  size = 40,
  mono,
  className,
  label = 'ولمور',
  alive = false,
  timing,
}: LogoProps) {
  const root = useRef<SVGSVGElement>(null)
  const player = useRef<ReturnType<typeof playLogoMoments>>(null)
  const [moment, setMoment] = useState<LogoMoment | null>(null)
  const still = useReducedMotion()
  const isActive = useScreenActive()
  const { start, first, rest } = { ...defaultTiming, ...timing }
  const [firstStart] = useState(start)

  useEffect(() => {
    if (!alive || still || !isActive || !root.current) return
    const playing = playLogoMoments(root.current, { start: firstStart, first, rest }, setMoment)
    player.current = playing
    return () => {
      player.current = null
      playing.stop()
    }
  }, [alive, still, isActive, firstStart, first, rest])

  const mark = mono ?? 'var(--vm-brand-mark)'
  const ember = mono ?? 'var(--vm-ember)'
  const glint = mono ?? 'var(--vm-brand-glint)'

  return (
    <svg
      ref={root}
      width={size}
      height={size}
      viewBox="0 0 120 120"
      fill="none"
      strokeLinecap="round"
      strokeLinejoin="round"
      className={mergeClassNames(alive && styles.alive, className)}
      role={label ? 'img' : undefined}
      aria-label={label || undefined}
      aria-hidden={label ? undefined : true}
      data-moment={moment ?? undefined}
      onClick={alive ? () => player.current?.tap() : undefined}
    >
      {alive && <circle className={styles.shock} cx="74" cy="68" r="20" stroke={mark} strokeWidth="3" opacity="0" />}
      <g className={styles.mark}>
        <g className={styles.ring}>
          <circle cx="74" cy="68" r="20" stroke={mark} strokeWidth="10" />
          {alive && (
            <circle className={styles.flash} cx="74" cy="68" r="20" stroke={glint} strokeWidth="5" opacity="0" />
          )}
        </g>
        <path className={styles.tail} d={tailPath} stroke={mark} strokeWidth="10" />
        {alive && (
          <path
            className={styles.flow}
            d={flowPath}
            pathLength="1"
            stroke={glint}
            strokeWidth="5"
            strokeDasharray="0.2 1.4"
            strokeDashoffset="0.2"
            opacity="0"
          />
        )}
      </g>
      <g className={styles.orbit}>
        {alive && (
          <>
            <g className={styles.trail} opacity="0">
              <path d="M31.65 60.53A43 43 0 0 1 74 25" stroke={ember} strokeWidth="3" opacity=".35" />
            </g>
            <g className={styles.trail} opacity="0">
              <path d="M49.34 32.78A43 43 0 0 1 74 25" stroke={ember} strokeWidth="5" opacity=".8" />
            </g>
          </>
        )}
        <g className={styles.spark} fill={ember}>
          <path d={sparkPath} />
          <circle cx="74" cy="25" r="5.5" />
        </g>
      </g>
      {alive && (
        <g>
          <circle className={styles.halo} cx="74" cy="25" r="10" stroke={ember} strokeWidth="2.5" opacity="0" />
          {embers.map(({ dx, dy, r }) => (
            <circle
              key={`${dx} ${dy}`}
              className={styles.ember}
              style={{ '--dx': `${dx}px`, '--dy': `${dy}px` } as React.CSSProperties}
              cx="74"
              cy="25"
              r={r}
              fill={ember}
              opacity="0"
            />
          ))}
        </g>
      )}
    </svg>
  )
})

/** From the tail's tip to the ring and three quarters round it. */
const flowPath = 'M16 52C17 66 25 75 37 75C44 75 50 72 54 68A20 20 0 1 0 74 48'
