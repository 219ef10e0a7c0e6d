/*
 * Draws a fixed picture in a square of 56 units that scales with `size` and is hidden from screen
 * readers. Later shapes cover earlier ones, so the shadow comes before the sheet, and the header
 * before its rings. The whole group is tilted around the centre, 28 by 28.
 */
import { SparkShape } from '@/ui/brand/SparkIcon'

/**
 * The rings on the header use this colour too, since they have to stand out against `dark`.
 */
const paper = '#FFF6E6'
const dark = '#2A1B10'
const orange = '#FF8A3D'

/** The counsellor's picture: a calendar with two tasks done and one to do. */
export const CounselCalendarArt = ({ size = 56 }: { size?: number }) => (
  <svg width={size} height={size} viewBox="0 0 56 56" fill="none" aria-hidden>
    <g transform="rotate(-7 28 28)">
      <rect x="11" y="12" width="36" height="37" rx="8" fill={dark} opacity=".35" />
      <rect x="9" y="9" width="36" height="37" rx="8" fill={paper} />
      <path d="M9 17a8 8 0 0 1 8-8h20a8 8 0 0 1 8 8v3H9Z" fill={dark} />
      <path d="M18 6v7M36 6v7" stroke={paper} strokeWidth="3" strokeLinecap="round" />
      {[27, 34].map(y => (
        <g key={y}>
          <circle cx="38" cy={y} r="2.8" fill={orange} />
          <path d={`M36.8 ${y}l.9 1 1.5-1.9`} stroke="#fff" strokeWidth="1" strokeLinecap="round" />
          <path d={`M18 ${y}h14`} stroke={dark} strokeOpacity=".3" strokeWidth="2.4" strokeLinecap="round" />
        </g>
      ))}
      <circle cx="38" cy="41" r="2.2" stroke={orange} strokeWidth="1.2" />
      <path d="M24 41h8" stroke={dark} strokeOpacity=".3" strokeWidth="2.4" strokeLinecap="round" />
      <circle cx="14.5" cy="42.5" r="8.5" fill={orange} />
      <SparkShape x={14.5} y={44} s={0.42} fill="#fff" />
    </g>
  </svg>
)
