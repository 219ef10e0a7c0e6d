import { memo, useId } from 'react'
import { corePath, flamePath } from './flameArt'

/** `ice` is a day kept by a streak freeze, `on-ice` a freeze in hand on an ice fill, `spent` one that is used up. */
type IceTone = 'ice' | 'on-ice' | 'spent'

export const IceFlameIcon = memo(function IceFlameIcon({
  size = 16,
  tone = 'ice',
  className,
}: {
  size?: number
  tone?: IceTone
  className?: string
}) {
  const gradient = `${useId()}ice`
  return (
    <svg width={size} height={size} viewBox="0 0 24 24" className={className} aria-hidden>
      {tone === 'spent' ? (
        <path
          d={flamePath}
          fill="none"
          stroke="currentColor"
          strokeWidth="1.5"
          strokeDasharray="2.6 2.2"
          strokeLinejoin="round"
          opacity=".55"
        />
      ) : (
        <>
          <linearGradient id={gradient} x2="0" y2="1">
            <stop stopColor="#A8E6FF" />
            <stop offset=".55" stopColor="#4FB8F0" />
            <stop offset="1" stopColor="#2280D4" />
          </linearGradient>
          <path d={flamePath} fill={tone === 'ice' ? `url(#${gradient})` : '#FFFFFF'} />
          <path d={corePath} fill={tone === 'ice' ? '#E4F6FF' : '#3A9FE6'} />
        </>
      )}
    </svg>
  )
})
