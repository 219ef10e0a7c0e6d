import { memo } from 'react'
import { type IconName, iconArt } from './iconArt'

export type IconProps = {
  name: IconName
  size?: number
  /** Colour of the lines; the text's own when absent. Filled parts always take the text's colour. */
  color?: string
  strokeWidth?: number
  className?: string
  /** Makes the icon an image with this name for screen readers; without it they pass over the icon. */
  label?: string
}

export const Icon = memo(function Icon({
  name,
  size = 20,
  color = 'currentColor',
  strokeWidth = 2,
  className,
  label,
}: IconProps) {
  const art = iconArt[name]
  return (
    <svg
      width={size}
      height={size}
      viewBox="0 0 24 24"
      fill="none"
      stroke={color}
      strokeWidth={strokeWidth}
      strokeLinecap="round"
      strokeLinejoin="round"
      className={className}
      role={label ? 'img' : undefined}
      aria-label={label}
      aria-hidden={label ? undefined : true}
    >
      {typeof art === 'string' ? <path d={art} /> : art}
    </svg>
  )
})
