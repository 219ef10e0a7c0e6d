/*
 * Builds every picture as an SVG string once, while the module loads. The small helpers turn
 * coordinates into markup for eyes and mouths, flame lays them over the shared outline in the
 * colours of one palette, and widgetArt keeps the results by id. Reading the map therefore draws
 * nothing.
 */
import { flamePath } from '@/ui/marks/flameArt'

// The flame that lives on the widget, drawn on the 24 grid of the app's own flame. Its pictures differ in colour and
// face only, so they are put together here.

interface FlameColors {
  /** From the tip to the base. */
  body: [string, string, string]
  /**
   * Opaque in the middle of a radial gradient over the body and fully transparent at its rim.
   */
  glow: string
  /**
   * Strokes the thin curves, and also fills the pupils and the laughing mouth, which set no fill
   * of their own.
   */
  line: string
  cheeks: string
}

const fire: FlameColors = {
  body: ['#FFC163', '#FF8A3D', '#E8551C'],
  glow: '#FFE08A',
  line: '#4A1B06',
  cheeks: '#FF5A3C',
}
const ice: FlameColors = {
  body: ['#C4EEFF', '#62C1F2', '#2A86D8'],
  glow: '#E9F8FF',
  line: '#0D3557',
  cheeks: '#7FA8FF',
}
const ash: FlameColors = {
  body: ['#8A95A1', '#5D6875', '#3C4651'],
  glow: '#9AA5B0',
  line: '#161C23',
  cheeks: '#5D6875',
}

/**
 * A look of -1, 0 or 1 moves the pupil and its highlight by half a unit while the white stays.
 * With x 9.3 and look -1, the pupil lies at 8.8 and the highlight at 9.05.
 */
const eye = (x: number, look: number) =>
  `<ellipse cx="${x}" cy="14.6" rx="1.25" ry="1.5" fill="#fff"/><circle cx="${x + look * 0.5}" cy="14.75" r=".85"/><circle cx="${x + look * 0.5 + 0.25}" cy="14.4" r=".28" fill="#fff"/>`
/**
 * SVG's y axis points down, so a positive bend sags like a closed lid and a negative one arches
 * like a glad eye.
 */
const arc = (x: number, bend: number) => `<path class="l" d="M${x - 1.2} 14.8q1.2 ${bend} 2.4 0"/>`
/**
 * Both centres lie 2.7 from x = 12, the middle of the viewBox.
 */
const both = (draw: (x: number) => string) => draw(9.3) + draw(14.7)

const eyes = {
  open: both(x => eye(x, 0)),
  left: both(x => eye(x, -1)),
  right: both(x => eye(x, 1)),
  shut: both(x => arc(x, 1.1)),
  glad: both(x => arc(x, -1.9)),
  worried: `${both(x => eye(x, 0))}<path class="l" d="M7.8 12.5l2-.9M16.2 12.5l-2-.9"/>`,
}
const mouths = {
  smile: '<path class="l" d="M10.7 17.3q1.3 1.3 2.6 0"/>',
  laugh: '<path d="M10.2 16.9h3.6q-.2 2.3-1.8 2.3t-1.8-2.3Z"/>',
  worried: '<path class="l" d="M10.9 18q1.1-1 2.2 0"/>',
  asleep: '<ellipse cx="12" cy="17.8" rx=".7" ry=".5"/>',
}
/**
 * Stands outside the face's group, so it has to bring its own colours.
 */
const headphones =
  '<path d="M5.6 15C5 6.6 19 6.6 18.4 15" fill="none" stroke="#10151C" stroke-width="1.3"/>' +
  '<rect x="3.9" y="12.7" width="2.9" height="4.6" rx="1.4" fill="#B8F03C" stroke="#10151C" stroke-width=".5"/>' +
  '<rect x="17.2" y="12.7" width="2.9" height="4.6" rx="1.4" fill="#B8F03C" stroke="#10151C" stroke-width=".5"/>'

function flame(
  { body, glow, line, cheeks }: FlameColors,
  look: keyof typeof eyes,
  mouth: keyof typeof mouths,
  more = '',
) {
  // Later parts cover earlier ones: body, glow, cheeks, face, extras. The three body colours get
  // the offsets 0, 0.5 and 1. The ids b and g repeat in all pictures, which relies on each being a
  // document of its own.
  return [
    '<svg xmlns="http://www.w3.org/2000/svg" viewBox="2 0 20 24">',
    `<style>.l{fill:none;stroke:${line};stroke-width:.75;stroke-linecap:round}</style>`,
    `<linearGradient id="b" x2="0" y2="1">${body.map((color, at) => `<stop offset="${at / 2}" stop-color="${color}"/>`).join('')}</linearGradient>`,
    `<radialGradient id="g" cy=".62" r=".5"><stop stop-color="${glow}"/><stop offset="1" stop-color="${glow}" stop-opacity="0"/></radialGradient>`,
    `<path d="${flamePath}" fill="url(#b)"/><path d="${flamePath}" fill="url(#g)"/>`,
    `<g fill="${cheeks}" opacity=".45"><ellipse cx="7.3" cy="16.9" rx="1" ry=".6"/><ellipse cx="16.7" cy="16.9" rx="1" ry=".6"/></g>`,
    `<g fill="${line}">${eyes[look]}${mouths[mouth]}</g>${more}</svg>`,
  ].join('')
}

/** The widget's pictures by id, as SVG documents. */
export const widgetArt = new Map([
  ['flame', flame(fire, 'open', 'smile')],
  ['flame-blink', flame(fire, 'shut', 'smile')],
  ['flame-left', flame(fire, 'left', 'smile')],
  ['flame-right', flame(fire, 'right', 'smile')],
  ['flame-worried', flame(fire, 'worried', 'worried')],
  ['flame-glad', flame(fire, 'glad', 'laugh')],
  ['flame-focused', flame(fire, 'open', 'smile', headphones)],
  ['flame-ice', flame(ice, 'open', 'worried')],
  ['flame-ash', flame(ash, 'shut', 'asleep')],
])
