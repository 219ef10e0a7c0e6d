import { memo } from 'react'
import { type KindName, kindArt } from './kindArt'

export const KindIcon = memo(function KindIcon({
  name,
  color,
  size = 22,
}: {
  name: KindName
  color: string
  size?: number
}) {
  return (
    <svg
      width={size}
      height={size}
      viewBox="0 0 24 24"
      fill="none"
      color={color}
      stroke="currentColor"
      strokeWidth="1.8"
      strokeLinecap="round"
      strokeLinejoin="round"
      aria-hidden
    >
      {kindArt[name]}
    </svg>
  )
})
