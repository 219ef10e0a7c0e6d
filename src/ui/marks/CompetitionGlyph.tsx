import { memo, useId } from 'react'
import { type CompetitionName, competitionArt } from './competitionArt'

export const CompetitionGlyph = memo(function CompetitionGlyph({
  name,
  size = 20,
  color = 'currentColor',
}: {
  name: CompetitionName
  size?: number
  color?: string
}) {
  const mask = `${useId()}mask`
  const { kept, cut } = competitionArt[name]
  return (
    <svg width={size} height={size} viewBox="0 0 24 24" aria-hidden>
      <mask id={mask} maskUnits="userSpaceOnUse" x="0" y="0" width="24" height="24">
        <g stroke="currentColor" strokeLinecap="round" strokeLinejoin="round" fill="none">
          <g color="#FFFFFF">{kept}</g>
          <g color="#000000">{cut}</g>
        </g>
      </mask>
      <rect width="24" height="24" fill={color} mask={`url(#${mask})`} />
    </svg>
  )
})
