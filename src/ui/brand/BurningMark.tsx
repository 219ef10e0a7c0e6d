import { memo } from 'react'
import { sparkPath, tailPath } from './logoArt'

/** The large emblem, in its own colours in both themes. */
export const BurningMark = memo(function BurningMark({
  size = 150,
  label = 'ولمور',
}: {
  size?: number
  label?: string
}) {
  return (
    <svg width={size} height={size} viewBox="0 0 120 120" fill="none" role="img" aria-label={label}>
      <g stroke="#B8F03C" strokeWidth="10" strokeLinecap="round" strokeLinejoin="round">
        <circle cx="74" cy="68" r="20" />
        <path d={tailPath} />
      </g>
      <g fill="#FF8A3D">
        <path d={sparkPath} />
        <circle cx="74" cy="25" r="5.5" />
      </g>
    </svg>
  )
})
