import { styleVars } from '../../styleVars'

const stars = [
  [6, 9],
  [15, 18],
  [10, 31],
  [24, 6],
  [19, 42],
  [67, 39],
  [53, 46],
  [31, 25],
  [74, 11],
  [46, 8],
] as const

const litWindows = [
  [19, 58],
  [21.4, 61.5],
  [30, 54.5],
  [32.6, 58.4],
  [38.4, 64],
  [52.6, 59],
  [60, 64.5],
  [66, 61],
  [77, 65],
] as const
const flickering = [1, 4, 6]

export function NightSky({ uid }: { uid: string }) {
  return (
    <>
      {stars.map(([x, y], k) => (
        <circle
          key={k}
          className="scene_twinkle"
          style={styleVars({ d: `${2.4 + 1.1 * (k % 3)}s`, delay: `${0.37 * k}s`, lo: 0.2 })}
          cx={x}
          cy={y}
          r={k % 4 === 0 ? 1.3 : 0.9}
          fill="#FFF4D6"
        />
      ))}
      <circle
        className="scene_pulse"
        style={styleVars({ d: '7s', lo: 0.1, hi: 0.2, s: 1.08 })}
        cx="61"
        cy="18"
        r="16"
        fill="#FFF3C9"
      />
      <path d="M64.6 9.2A9.4 9.4 0 1 0 70 22.2A8.2 8.2 0 0 1 64.6 9.2Z" fill="#FFF0C3" />
      <g fill="#E9D8A6" opacity="0.6">
        <circle cx="56.4" cy="18.4" r="1.4" />
        <circle cx="60.2" cy="23.4" r="1" />
      </g>
      <path
        className="scene_shoot scene_lv"
        style={styleVars({ d: '9s', delay: '2.5s' })}
        d="M5 4L18 9.6"
        stroke={`url(#${uid}-streak)`}
        strokeWidth="1.2"
        strokeLinecap="round"
      />
      <path
        d="M0 74V60H6V56H13V63H17V55H20V52H24V58H28V52.4H35.6V60H41.4V67H46V61H50V56H56V62H58V60H64V58H70V66H74V62H80V74Z"
        fill="#14163C"
      />
      {litWindows.map(([x, y], k) => {
        const flickers = flickering.includes(k)
        return (
          <rect
            key={k}
            className={flickers ? 'scene_twinkle scene_lv' : undefined}
            style={flickers ? styleVars({ d: `${5 + k}s`, lo: 0.15, hi: 0.9 }) : undefined}
            opacity={flickers ? undefined : 0.8}
            x={x}
            y={y}
            width="1.5"
            height="1.8"
            rx="0.3"
            fill="#FFD56B"
          />
        )
      })}
    </>
  )
}
