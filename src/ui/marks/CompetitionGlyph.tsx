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
  const drawn = { stroke: 'currentColor', strokeLinecap: 'round', strokeLinejoin: 'round', fill: 'none' } as const
  return (
    <svg width={size} height={size} viewBox="0 0 24 24" aria-hidden>
      {cut ? (
        <>
          <mask id={mask} maskUnits="userSpaceOnUse" x="0" y="0" width="24" height="24">
            <g {...drawn}>
              <g color="#FFFFFF">{kept}</g>
              <g color="#000000">{cut}</g>
            </g>
          </mask>
          <rect width="24" height="24" fill={color} mask={`url(#${mask})`} />
        </>
      ) : (
        // The browser composites a mask apart from all else, and a race shows the sword glyph on every desk.
        <g {...drawn} color={color}>
          {kept}
        </g>
      )}
    </svg>
  )
})
