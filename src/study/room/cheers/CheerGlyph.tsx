import { memo } from 'react'
import { cheerGlyph } from './cheerGlyphs'

interface CheerGlyphProps {
  kind: string
  size?: number
  color?: string
}

/** A room shows hundreds of these. They do without a mask, which the browser would composite apart from all else. */
export const CheerGlyph = memo(function CheerGlyph({ kind, size = 20, color = 'currentColor' }: CheerGlyphProps) {
  const { solid = '', lines, cut } = cheerGlyph(kind)
  return (
    <svg
      width={size}
      height={size}
      viewBox="0 0 24 24"
      fill="none"
      stroke={color}
      strokeLinecap="round"
      strokeLinejoin="round"
      aria-hidden
    >
      {solid && <path d={solid + (cut ?? '')} fill={color} fillRule="evenodd" stroke="none" />}
      {solid && <path d={solid} />}
      {lines && <path d={lines} strokeWidth="3" />}
    </svg>
  )
})
