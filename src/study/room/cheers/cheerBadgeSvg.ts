import { cheerColors } from '../data/cheers'
import { cheerGlyph } from './cheerGlyphs'

/**
 * Returns the badge as an SVG document of its own, for the home-screen widget. It holds only ASCII, so it can be encoded
 * in Base64 as it is.
 */
export function cheerBadgeSvg(kind: string) {
  const { from, to, glyph } = cheerColors(kind)
  const { solid, lines, cut } = cheerGlyph(kind)
  return [
    '<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 48 48">',
    `<linearGradient id="g" x2="0" y2="1"><stop stop-color="${from}"/><stop offset="1" stop-color="${to}"/></linearGradient>`,
    '<mask id="m" maskUnits="userSpaceOnUse" x="0" y="0" width="24" height="24">',
    '<g fill="none" stroke="#fff" stroke-linecap="round" stroke-linejoin="round">',
    solid ? `<path d="${solid}" fill="#fff"/>` : '',
    lines ? `<path d="${lines}" stroke-width="3"/>` : '',
    '</g>',
    cut ? `<path d="${cut}"/>` : '',
    '</mask>',
    '<circle cx="24" cy="24" r="21.5" fill="url(#g)" stroke="#10151C" stroke-width="2.5"/>',
    '<path d="M9 17A16 16 0 0 1 39 17" fill="none" stroke="#fff" stroke-width="2.4" stroke-linecap="round" opacity=".55"/>',
    `<g transform="translate(11 11) scale(1.08)"><rect width="24" height="24" fill="${glyph}" mask="url(#m)"/></g>`,
    '</svg>',
  ].join('')
}
