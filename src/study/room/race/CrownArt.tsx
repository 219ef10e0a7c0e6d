/*
 * Draws a crown as an inline SVG that screen readers skip, with its shape and tips kept as
 * constants above the component. Only the size varies, and the height follows from the width.
 */
import { useId } from 'react'

/**
 * Its three peaks lie at (4, 15), (30, 6) and (56, 15) in the 60 by 49 view box.
 */
const body = 'M8 38 4 15 17 24 30 6l13 18 13-9-4 23Z'
/**
 * The x, y and radius of the ball on each peak. The x is also the React key, so no two may share
 * it.
 */
const tips = [
  [4, 13.5, 2.6],
  [30, 5, 3],
  [56, 13.5, 2.6],
] as const

/** The leader's crown. */
export function CrownArt({ size = 48 }: { size?: number }) {
  // Gives each crown its own gradient id, so that several on one page don't refer to each other's.
  const paint = useId()
  return (
    <svg aria-hidden viewBox="0 0 60 49" width={size} height={0.82 * size} className="overflow-visible">
      <linearGradient id={paint} x1="0" y1="0" x2="1" y2="1">
        <stop offset="0" stopColor="#F1FDC4" />
        <stop offset="0.48" stopColor="#B8F03C" />
        <stop offset="1" stopColor="#6FA51B" />
      </linearGradient>
      <ellipse cx="30" cy="46.5" rx="20" ry="2.2" fill="#10151C" opacity="0.25" />
      <g stroke="#2F4A0B" strokeWidth="2" strokeLinejoin="round">
        <path d={body} fill={`url(#${paint})`} />
        <rect x="7.5" y="36" width="45" height="8" rx="3" fill={`url(#${paint})`} />
      </g>
      <path d="M11 33 8.5 20l8 5.6M30 11l-7 10" fill="none" stroke="#FFF" strokeWidth="1.6" opacity="0.7" />
      <path d="M12 39h22" stroke="#FFF" strokeWidth="1.4" strokeLinecap="round" opacity="0.6" />
      <path d="m30 22 5 6-5 6-5-6Z" fill="#FF8A3D" stroke="#8A3D0B" strokeWidth="1.4" strokeLinejoin="round" />
      <path d="m30 24.5 2.2 2.8h-4.4Z" fill="#FFF" opacity="0.6" />
      {tips.map(([x, y, radius]) => (
        <circle key={x} cx={x} cy={y} r={radius} fill="#FBFFE9" stroke="#2F4A0B" strokeWidth="1.4" />
      ))}
      <path
        d="m14 4 1.1 2.9L18 8l-2.9 1.1L14 12l-1.1-2.9L10 8l2.9-1.1ZM49 2l.8 2.2L52 5l-2.2.8L49 8l-.8-2.2L46 5l2.2-.8Z"
        fill="#FFF"
      />
    </svg>
  )
}
