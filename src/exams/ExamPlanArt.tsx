import { useId } from 'react'
import { SparkShape } from '@/ui/brand/SparkIcon'

/** Planning with the tutor: a calendar with its check, and a spark that has something to say. */
export function ExamPlanArt({ size = 52 }: { size?: number }) {
  const id = useId()
  return (
    <svg width={size} height={size} viewBox="0 0 56 56" fill="none" aria-hidden className="shrink-0">
      <linearGradient id={`${id}page`} x2="1" y2="1">
        <stop stopColor="#E4FBA0" />
        <stop offset="1" stopColor="#8FC21F" />
      </linearGradient>
      <linearGradient id={`${id}bubble`} x2="1" y2="1">
        <stop stopColor="#FFB067" />
        <stop offset="1" stopColor="#F2701D" />
      </linearGradient>
      <rect x="3" y="14" width="38" height="38" rx="10" fill={`url(#${id}page)`} />
      <path d="M3 25v-1a10 10 0 0 1 10-10h18a10 10 0 0 1 10 10v1Z" fill="#10151C" opacity=".18" />
      <g strokeWidth="3.4" strokeLinecap="round" strokeLinejoin="round">
        <path d="M13 10.5v7M25 10.5v7" stroke="var(--vm-ink)" />
        <path d="m14 38.5 5.5 5.5L30 33" stroke="#10151C" />
      </g>
      <path d="M42 2a12 12 0 1 1-5 22.9L31 27l1.7-5.5A12 12 0 0 1 42 2Z" fill={`url(#${id}bubble)`} />
      <SparkShape x={42} y={14} s={0.62} fill="#FFFFFF" />
    </svg>
  )
}
