import { styleVars } from '../../styleVars'
import { Cloud } from './drifters'

const pines = [
  { x: 11, height: 30, color: '#3F7F62', d: '5.4s' },
  { x: 29, height: 38, color: '#4E9272', d: '6.6s' },
  { x: 62, height: 34, color: '#3F7F62', d: '6s' },
  { x: 75, height: 25, color: '#4E9272', d: '5s' },
]

const leaves = [
  { x: 18, y: 7, delay: '0s', dx: '9px' },
  { x: 49, y: 3, delay: '-3s', dx: '-8px' },
  { x: 67, y: 11, delay: '-6s', dx: '6px' },
]

export function ForestSky() {
  return (
    <>
      <circle cx="59" cy="15" r="12" fill="#FFF6C8" fillOpacity="0.45" />
      <circle cx="59" cy="15" r="6.4" fill="#FFF6C8" />
      <Cloud at={[23, 12]} scale={0.8} opacity={0.85} drift={{ dx: '7px', d: '18s' }} />
      <path
        d="M0 58L14 42C16 40 18 40 20 42L30 52L44 36C46 34 48 34 50 36L66 53L72 47C74 45.4 76 45.4 78 47L80 49V74H0Z"
        fill="#8CC5A0"
        fillOpacity="0.8"
      />
      {pines.map(({ x, height, color, d }, k) => (
        <g key={x} className="scene_sway" style={styleVars({ a: '2.4deg', d, delay: `${-0.8 * k}s` })}>
          <path d={`M${x} 74v-5`} stroke="#5A3E2E" strokeWidth="1.6" />
          <path d={pine(x, height)} fill={color} stroke={color} strokeWidth="1" strokeLinejoin="round" />
        </g>
      ))}
      <rect y="69" width="80" height="5" fill="#5E9E7D" />
      {leaves.map(({ x, y, delay, dx }) => (
        <ellipse
          key={x}
          className="scene_rise scene_lv"
          style={styleVars({ d: '8s', delay, rise: '34px', dx, hi: 0.9 })}
          cx={x}
          cy={y}
          rx="1.4"
          ry="0.8"
          fill="#9FD27A"
        />
      ))}
    </>
  )
}

/** Three triangles, one on the other, the lowest the widest. */
function pine(x: number, height: number) {
  const crown = height - 5
  return [0, 1, 2]
    .map(step => {
      const bottom = 69 - step * crown * 0.26
      const half = (0.26 - step * 0.055) * crown
      return `M${x - half} ${bottom}H${x + half}L${x} ${bottom - crown * 0.48}Z`
    })
    .join('')
}
