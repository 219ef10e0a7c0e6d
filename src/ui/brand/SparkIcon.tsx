import { memo } from 'react'
import { sparkPath } from './logoArt'

/** The logo's spark as a part of other drawings, its centre at (x, y). */
export function SparkShape({ x, y, s = 1, fill }: { x: number; y: number; s?: number; fill: string }) {
  return (
    <g transform={`translate(${x} ${y}) scale(${s}) translate(-74 -25)`} fill={fill}>
      <path d={sparkPath} />
      <circle cx="74" cy="25" r="5.5" />
    </g>
  )
}

export const SparkIcon = memo(function SparkIcon({
  size = 20,
  color = 'currentColor',
  className,
}: {
  size?: number
  color?: string
  className?: string
}) {
  return (
    <svg width={size} height={size} viewBox="0 0 24 24" className={className} aria-hidden>
      <SparkShape x={12} y={14.1} s={0.6} fill={color} />
    </svg>
  )
})
