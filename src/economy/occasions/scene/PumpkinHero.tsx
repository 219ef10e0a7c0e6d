import css from './scene.module.css'

const lime = { background: '#E6FF9A', boxShadow: '0 0 6px rgb(184 240 60 / 90%)' }
const orange = { background: '#FFB45C', boxShadow: '0 0 6px rgb(255 138 61 / 90%)' }

/** `diameter` and `rise` are fractions of the scene's size, and `drift` is in px. */
const embers = [
  { left: '44%', diameter: 0.018, rise: 0.5, drift: -10, durationMs: 2400, delayMs: 0, paint: lime },
  { left: '53%', diameter: 0.014, rise: 0.62, drift: 12, durationMs: 2900, delayMs: 500, paint: orange },
  { left: '48%', diameter: 0.022, rise: 0.42, drift: 4, durationMs: 2200, delayMs: 1100, paint: lime },
  { left: '58%', diameter: 0.012, rise: 0.56, drift: 18, durationMs: 3300, delayMs: 1500, paint: orange },
  { left: '40%', diameter: 0.014, rise: 0.6, drift: -16, durationMs: 3100, delayMs: 1900, paint: orange },
  { left: '50%', diameter: 0.016, rise: 0.7, drift: -4, durationMs: 2700, delayMs: 800, paint: lime },
]
const smallestSizeWithEmbers = 200

export function PumpkinHero({ open, size }: { open: boolean; size: number }) {
  return (
    <div className={css.pop} data-open={open || undefined}>
      <div className={css.sway}>
        {/* Both states are always mounted, so that the open pictures have loaded when they fade in. */}
        <Pumpkin state="closed" size={size} isGone={open} />
        <Pumpkin state="open" size={size} isGone={!open} />
        {open && size >= smallestSizeWithEmbers && <Embers size={size} />}
      </div>
    </div>
  )
}

function Pumpkin({ state, size, isGone }: { state: 'closed' | 'open'; size: number; isGone: boolean }) {
  const picture = { width: size, height: size, draggable: false, decoding: 'async' } as const
  return (
    <div className={css.swap} data-gone={isGone || undefined}>
      <img {...picture} alt="" src={`/occasions/halloween/pumpkin-${state}.webp`} className={css.layer} />
      <img
        {...picture}
        alt=""
        src={`/occasions/halloween/glow-${state}.webp`}
        className={`${css.layer} ${css.candle}`}
        style={{ animationDelay: state === 'open' ? '-0.9s' : undefined }}
      />
    </div>
  )
}

const Embers = ({ size }: { size: number }) =>
  embers.map(({ left, diameter, rise, drift, durationMs, delayMs, paint }) => (
    <span
      key={left}
      className={css.ember}
      style={{
        ...paint,
        left,
        width: Math.max(2, diameter * size),
        '--rise': `${-rise * size}px`,
        '--drift': `${drift}px`,
        '--duration': `${durationMs}ms`,
        '--delay': `${delayMs}ms`,
      }}
    />
  ))
