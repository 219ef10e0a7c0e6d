import { styleVars } from '../styleVars'

type SteamProps = { x: number; y: number; step: number; width: number; rise: string }

/** Three wisps that rise one after another; a still pair stands in for them where nothing moves. */
export function Steam({ x, y, step, width, rise }: SteamProps) {
  const wisp = (k: number) => `M${x + step * k} ${y}c-1.6-1.8 1.6-3.2 0-5.4`
  return (
    <g fill="none" stroke="#EFE7DA" strokeWidth={width} strokeLinecap="round">
      {[0, 1, 2].map(k => (
        <path
          key={k}
          className="scene_rise"
          style={styleVars({ d: '3.4s', delay: `${1.1 * k}s`, rise, hi: 0.55, dx: `${(k - 1) * 0.8}px` })}
          d={wisp(k)}
        />
      ))}
      <path className="scene_still" d={`${wisp(0.5)}${wisp(1.5)}`} />
    </g>
  )
}
