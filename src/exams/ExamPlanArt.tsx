import { useId } from 'react'
import { SparkShape } from '@/ui/brand/SparkIcon'

const cardTop = 'M10 22a8 8 0 0 1 8-8H38a8 8 0 0 1 8 8V23H10Z'
const bubble = 'M9 4H21a5 5 0 0 1 5 5V16a5 5 0 0 1-5 5H8L4 24V9a5 5 0 0 1 5-5Z'
/** The days of the calendar's page: squares of 5 by 5. */
const days = [
  [29, 28],
  [21.5, 28],
  [14, 28],
  [36.5, 37],
  [29, 37],
  [21.5, 37],
] as const

/** Planning with the tutor: a calendar with a finished day, and a speech bubble. */
export function ExamPlanArt({ size = 52 }: { size?: number }) {
  const id = useId()
  return (
    <svg width={size} height={size} viewBox="0 0 56 56" fill="none" aria-hidden className="shrink-0">
      <linearGradient id={`${id}card`} x2="1" y2="1">
        <stop stopColor="#ddf98f" />
        <stop offset="0.5" stopColor="#b8f03c" />
        <stop offset="1" stopColor="#8fc21f" />
      </linearGradient>
      <linearGradient id={`${id}bubble`} x2="1" y2="1">
        <stop stopColor="#ffc07a" />
        <stop offset="0.5" stopColor="#ff8a3d" />
        <stop offset="1" stopColor="#e8651c" />
      </linearGradient>
      <g transform="rotate(-6 30 32)">
        <rect x="11.5" y="16.5" width="36" height="33" rx="8" fill="#5e8f12" />
        <rect x="10" y="14" width="36" height="33" rx="8" fill={`url(#${id}card)`} />
        <g fill="#10151c">
          <path d={cardTop} />
          <rect x="17" y="10.5" width="3.4" height="7" rx="1.7" />
          <rect x="35.6" y="10.5" width="3.4" height="7" rx="1.7" />
          {days.map(([x, y]) => (
            <rect key={`${x} ${y}`} x={x} y={y} width="5" height="5" rx="1.6" opacity="0.22" />
          ))}
          <circle cx="39" cy="30.5" r="3.6" />
        </g>
        <path
          d="m37.3 30.6 1.2 1.2 2.2-2.4"
          stroke="#b8f03c"
          strokeWidth="1.4"
          strokeLinecap="round"
          strokeLinejoin="round"
        />
        <rect x="14" y="37" width="5" height="5" rx="2.5" fill="#ff8a3d" />
      </g>
      <g transform="rotate(8 13 13)">
        <path d={bubble} transform="translate(0 1.8)" fill="#b84a10" />
        <path d={bubble} fill={`url(#${id}bubble)`} />
        <path d="M9 5.2H20" stroke="#fff" strokeOpacity="0.55" strokeWidth="1.2" strokeLinecap="round" />
        <SparkShape x={15} y={12.6} s={0.46} fill="#fff" />
      </g>
    </svg>
  )
}
