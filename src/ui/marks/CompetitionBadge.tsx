import { memo } from 'react'
import { CompetitionGlyph } from './CompetitionGlyph'
import type { CompetitionName } from './competitionArt'

/** `to` is a six-digit hex colour, since shadows add their alpha to it. */
export type BadgeColors = { from: string; to: string; glyph: string }

const defaultColors: Record<CompetitionName, BadgeColors> = {
  challenge: { from: '#8FCDFF', to: '#3D86EE', glyph: '#FFFFFF' },
  duel: { from: '#DDFF7A', to: '#95D42B', glyph: '#10151C' },
  race: { from: '#FFE08A', to: '#F0A632', glyph: '#3A2603' },
  trophy: { from: '#FFE08A', to: '#F0A632', glyph: '#3A2603' },
  league: { from: '#FAD3AE', to: '#CF8447', glyph: '#3B1D0B' },
}

export const CompetitionBadge = memo(function CompetitionBadge({
  name,
  size = 44,
  colors = defaultColors[name],
}: {
  name: CompetitionName
  size?: number
  colors?: BadgeColors
}) {
  const small = size < 30
  return (
    <span
      className="inline-flex shrink-0 items-center justify-center rounded-full"
      style={{
        width: size,
        height: size,
        background: `linear-gradient(145deg, ${colors.from}, ${colors.to})`,
        boxShadow: small ? topLight : `${topLight}, ${depthShadows(size, colors.to)}`,
      }}
      aria-hidden
    >
      <CompetitionGlyph name={name} size={Math.round(size * (small ? 0.62 : 0.52))} color={colors.glyph} />
    </span>
  )
})

const topLight = 'inset 0 1px 0 rgb(255 255 255 / 40%)'

function depthShadows(size: number, color: string) {
  const px = (share: number) => `${Math.round(share * size)}px`
  return [
    'inset 0 -3px 6px rgb(16 21 28 / 14%)',
    `0 0 0 ${Math.max(2, Math.round(0.1 * size))}px ${color}22`,
    `0 ${px(0.24)} ${px(0.44)} -${px(0.2)} ${color}CC`,
  ].join(', ')
}
