import { render } from '@testing-library/react'
import { expect, it } from 'vitest'
import { CompetitionBadge } from './CompetitionBadge'

it.each([
  { size: 28, glyph: 17, shadow: null },
  { size: 29, glyph: 18, shadow: null },
  { size: 30, glyph: 16, shadow: '0 0 0 3px #3D86EE22' },
  { size: 44, glyph: 23, shadow: '0 11px 19px -9px #3D86EECC' },
])('shades a badge of $size px to its size', ({ size, glyph, shadow }) => {
  const { container } = render(<CompetitionBadge name="challenge" size={size} />)
  const badge = container.firstElementChild as HTMLElement
  expect(badge.firstElementChild?.getAttribute('width')).toBe(String(glyph))
  if (shadow) expect(badge.style.boxShadow).toContain(shadow)
  else expect(badge.style.boxShadow).toBe('inset 0 1px 0 rgb(255 255 255 / 40%)')
})
