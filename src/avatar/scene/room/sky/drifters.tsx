import { styleVars } from '../../styleVars'

type CloudProps = { at: readonly [x: number, y: number]; scale: number; opacity: number; drift: Record<string, string> }

export function Cloud({ at: [x, y], scale, opacity, drift }: CloudProps) {
  return (
    <g className="scene_drift" style={styleVars(drift)}>
      <path
        transform={`translate(${x} ${y}) scale(${scale})`}
        d="M-10.6 3.6C-13.6 3.6-14-0.6-11-1.2C-11.2-4.4-7-5.4-5.2-3.2C-4-7.6 3.4-7.8 4.6-3C7.4-4.8 10.8-2.6 10-0.2C13.4 0 13.2 3.6 10.4 3.6Z"
        fill="#FFF8EF"
        fillOpacity={opacity}
      />
    </g>
  )
}

export function Bird({ at: [x, y], delay }: { at: readonly [x: number, y: number]; delay: string }) {
  return (
    <g className="scene_fly scene_lv" style={styleVars({ d: '19s', delay })}>
      <path
        className="scene_flap"
        d={`M${x - 3.4} ${y - 1}q2-1.6 3.4 1q1.4-2.6 3.4-1`}
        fill="none"
        stroke="#8A5A58"
        strokeWidth="0.8"
        strokeLinecap="round"
      />
    </g>
  )
}
