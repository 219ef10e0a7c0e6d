import { type StudyIconName, studyIcons } from './studyIcons'

interface StudyIconProps {
  name: StudyIconName
  size?: number
  color?: string
  strokeWidth?: number
  fill?: string
}

export function StudyIcon({
  name,
  size = 22,
  color = 'currentColor',
  strokeWidth = 1.8,
  fill = 'none',
}: StudyIconProps) {
  const art = studyIcons[name]
  return (
    <svg
      aria-hidden
      width={size}
      height={size}
      viewBox="0 0 24 24"
      fill={fill}
      stroke={color}
      strokeWidth={strokeWidth}
      strokeLinecap="round"
      strokeLinejoin="round"
    >
      {typeof art === 'string' ? <path d={art} /> : art}
    </svg>
  )
}
