import { memo, useId } from 'react'
import { clamp } from '@/core/clamp'
import { leagueTierPalette } from '../data/leagueTiers'

const rim = 'M32 3 55.5 10.6Q59 11.7 59 15.4V33.5C59 50.5 48 61.5 32 68 16 61.5 5 50.5 5 33.5V15.4Q5 11.7 8.5 10.6Z'
const face =
  'M32 9.2 50.6 15.2Q53.6 16.2 53.6 19.2V33.6C53.6 46.9 45 56.1 32 61.8 19 56.1 10.4 46.9 10.4 33.6V19.2Q10.4 16.2 13.4 15.2Z'
const star = 'M32 21.5 35.2 29.4 43.8 30 37.2 35.4 39.3 43.8 32 39.3 24.7 43.8 26.8 35.4 20.2 30 28.8 29.4Z'
const gem = 'M28.8 21.8H35.2L39.5 27 32 41.8 24.5 27Z'
const facets = 'M24.5 27H39.5M28.8 21.8 30 27 32 41.8 34 27 35.2 21.8'
const branch =
  'M17.4 46C13.8 41 13.4 35 15.6 29.5M15.3 41.5C12.6 41.4 11.9 39.4 12.2 37.6 14.3 38 15.3 39.4 15.3 41.5ZM14.2 36C11.8 35.2 11.6 33 12.4 31.4 14.2 32.3 14.9 34 14.2 36ZM15.6 29.5C14 27.7 14.6 25.7 16.2 24.6 17.3 26.4 17.2 28.2 15.6 29.5Z'

/** The number of chevrons by tier. */
const chevrons = [0, 1, 2, 2]

interface LeagueTierBadgeProps {
  /** -1 for the newcomers. */
  tier: number
  size?: number
  className?: string
}

/** A league's emblem: a shield that gets richer with the tier. */
export const LeagueTierBadge = memo(function LeagueTierBadge({ tier, size = 40, className }: LeagueTierBadgeProps) {
  const id = useId()
  const { light, mid, dark, deep } = leagueTierPalette(tier)
  const level = clamp(tier, 0, 3)
  return (
    <svg width={size} height={1.125 * size} viewBox="0 0 64 72" fill="none" className={className} aria-hidden>
      <defs>
        <linearGradient id={`${id}rim`} x2="1" y2="1">
          <stop stopColor={light} />
          <stop offset=".48" stopColor={mid} />
          <stop offset="1" stopColor={dark} />
        </linearGradient>
        <radialGradient id={`${id}glow`} cx=".5" cy=".3" r=".62">
          <stop stopColor={mid} stopOpacity=".95" />
          <stop offset="1" stopColor={mid} stopOpacity="0" />
        </radialGradient>
        <linearGradient id={`${id}mark`} x2="0" y2="1">
          <stop stopColor="#fff" />
          <stop offset="1" stopColor={light} />
        </linearGradient>
        <clipPath id={`${id}face`}>
          <path d={face} />
        </clipPath>
      </defs>
      <ellipse cx="32" cy="69.6" rx="16" ry="2.2" fill="#000" opacity=".28" />
      <path d={rim} fill={`url(#${id}rim)`} stroke={dark} strokeWidth="1.2" />
      <path d="M9.5 13.2 32 5.9 54.5 13.2" stroke="#fff" strokeWidth="1.4" strokeLinecap="round" opacity=".75" />
      <path d={face} fill={deep} />
      <path d={face} fill={`url(#${id}glow)`} />
      <ellipse cx="32" cy="12" rx="26" ry="11" fill="#fff" opacity=".13" clipPath={`url(#${id}face)`} />
      <path d={face} stroke={light} strokeWidth="1" opacity=".55" />
      {level >= 2 &&
        [undefined, 'matrix(-1 0 0 1 64 0)'].map(side => (
          <path
            key={side ?? 'left'}
            d={branch}
            transform={side}
            fill={light}
            fillOpacity=".9"
            stroke={light}
            strokeWidth=".9"
          />
        ))}
      <path
        d={level === 3 ? gem : star}
        fill={`url(#${id}mark)`}
        stroke={dark}
        strokeWidth="1.2"
        strokeLinejoin="round"
      />
      {level === 3 && <path d={facets} stroke={dark} strokeWidth=".8" strokeLinejoin="round" opacity=".55" />}
      {Array.from({ length: chevrons[level]! }, (_, index) => (
        <path
          key={index}
          d={`M24.5 ${47.5 + 5 * index}l7.5 4 7.5-4`}
          stroke={light}
          strokeWidth="2.6"
          strokeLinecap="round"
          strokeLinejoin="round"
        />
      ))}
    </svg>
  )
})
