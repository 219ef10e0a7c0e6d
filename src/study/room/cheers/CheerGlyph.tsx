import { memo, useId } from 'react'
import { cheerGlyph } from './cheerGlyphs'

interface CheerGlyphProps {
  kind: string
  size?: number
  color?: string
}

export const CheerGlyph = memo(function CheerGlyph({ kind, size = 20, color = 'currentColor' }: CheerGlyphProps) {
  // React's ids hold characters that an address within a page may not.
  const mask = `cg${useId().replace(/[^a-z0-9]/gi, '')}`
  const { solid, lines, cut } = cheerGlyph(kind)
  return (
    <svg width={size} height={size} viewBox="0 0 24 24" aria-hidden>
      <mask id={mask} maskUnits="userSpaceOnUse" x="0" y="0" width="24" height="24">
        <g fill="none" stroke="#fff" strokeLinecap="round" strokeLinejoin="round">
          {solid && <path d={solid} fill="#fff" />}
          {lines && <path d={lines} strokeWidth="3" />}
        </g>
        {cut && <path d={cut} />}
      </mask>
      <rect width="24" height="24" fill={color} mask={`url(#${mask})`} />
    </svg>
  )
})
