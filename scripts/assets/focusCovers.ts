// Draws the covers of the focus music: npx tsx scripts/assets/focusCovers.ts
import { writeWebpPictures } from './writeWebpPictures'

/**
 * Sets the size of the finished pictures only. The drawings keep to a space of 448 by 448, written
 * out in their shapes, so another size here would scale them without moving anything.
 */
const size = 448

/**
 * Runs from top to bottom. `tilt` moves the end sideways as a share of the shape's width: 0 is
 * straight down, and 0.3 ends 30 percent to the right.
 */
const gradient = (id: string, from: string, to: string, tilt = 0) =>
  `<linearGradient id="${id}" x1="0" y1="0" x2="${tilt}" y2="1"><stop stop-color="${from}"/><stop offset="1" stop-color="${to}"/></linearGradient>`
/**
 * Both stops have the same colour, and only the opacity falls, so the edge doesn't turn grey. By
 * default the gradient reaches just to the rim of a circle, where it has faded to nothing.
 */
const glow = (id: string, color: string) =>
  `<radialGradient id="${id}"><stop stop-color="${color}"/><stop offset="1" stop-color="${color}" stop-opacity="0"/></radialGradient>`
/**
 * Covers the whole picture without transparency, so it has to come first in a drawing. Its
 * gradient has a fixed id, which allows one ground per drawing.
 */
const ground = (from: string, to: string, tilt?: number) =>
  `<defs>${gradient('ground', from, to, tilt)}</defs><rect width="448" height="448" fill="url(#ground)"/>`
/**
 * The id has to be unique within a drawing, or a second light would take the colour of the first.
 * The rain on the window therefore uses `far` and `near`.
 */
const light = (id: string, color: string, x: number, y: number, r: number) =>
  `<defs>${glow(id, color)}</defs><circle cx="${x}" cy="${y}" r="${r}" fill="url(#${id})"/>`

/** Repeats a drawing for each number up to the count. */
const each = (count: number, draw: (n: number) => string) => Array.from({ length: count }, (_, n) => draw(n)).join('')
/** Spreads points evenly over an area, without a pattern. */
const spread = (n: number, width: number, height: number) =>
  [0.7549 * width, 0.5698 * height].map((step, axis) => Math.round(((n + 1) * step) % (axis ? height : width))) as [
    number,
    number,
  ]

/**
 * The left half bends up and the right half down, and `S` mirrors the control point so that they
 * meet smoothly at x 224. For `hill(352, 46, …)` the left controls lie at y 306, the curve itself
 * peaks near 317, and the right end is at 329. A negative rise swaps crest and dip. The shape is
 * filled down to the bottom edge, so nearer hills must be drawn later.
 */
const hill = (y: number, rise: number, color: string, opacity = 1) =>
  `<path d="M0 ${y}C80 ${y - rise} 150 ${y - rise} 224 ${y}S370 ${y + rise} 448 ${y - rise / 2}V448H0Z" fill="${color}" opacity="${opacity}"/>`

const stars = (count: number) =>
  each(count, n => {
    // Keeps the stars in the upper 230 units. The first lands at 338, 131; the second would be at
    // 676, 262 and wraps round to 228, 32.
    const [x, y] = spread(n, 448, 230)
    // Three radii (1, 1.7 and 2.4) and four opacities (0.35 to 0.8) take turns, so a pair comes
    // back only after twelve stars.
    return `<circle cx="${x}" cy="${y}" r="${1 + (n % 3) * 0.7}" fill="#fff" opacity="${0.35 + (n % 4) * 0.15}"/>`
  })

/**
 * `y` is the lower end of the wisps, which rise 104 units from there: `steam(224, 176)` reaches up
 * to 72.
 */
const steam = (x: number, y: number) =>
  each(3, n => {
    // The middle wisp stands at `x`, the others 30 units to either side.
    const left = x + (n - 1) * 30
    // The middle one has an opacity of 0.34 and the outer ones 0.22.
    return `<path d="M${left} ${y}c-16-22 16-34 0-58s12-30 2-46" stroke="#fff" stroke-width="7" stroke-linecap="round" fill="none" opacity="${0.34 - Math.abs(n - 1) * 0.12}"/>`
  })

/**
 * The origin is the middle of the rim. The body is 176 wide and 96 deep, and the saucer ends 120
 * below the rim, so `cup(210, 270, …)` reaches down to 390. The handle is drawn first, so that the
 * body hides where it joins.
 */
const cup = (x: number, y: number, color: string) =>
  `<g transform="translate(${x} ${y})">
    <path d="M84 18h18a26 26 0 0 1 0 52H78" stroke="${color}" stroke-width="13" fill="none"/>
    <path d="M-88 0H88V34a62 62 0 0 1-62 62H-26a62 62 0 0 1-62-62Z" fill="${color}"/>
    <ellipse rx="88" ry="15" fill="#fff" opacity=".3"/><ellipse cy="2" rx="74" ry="10" fill="#4a2412"/>
    <rect x="-112" y="108" width="224" height="12" rx="6" fill="${color}" opacity=".75"/>
  </g>`

/**
 * The keys become the names of the pictures. What comes later in a drawing lies on top, so the
 * order within each string matters. Nothing is random: positions and variations follow from the
 * index, so another run draws the same. Rows of eight pieces, such as the awning, step by 56
 * because 8 × 56 fills the width of 448. Among the 46 raindrops every sixth has a trail, starting
 * with the first, which makes eight.
 */
const covers: Record<string, string> = {
  'shab-emtehan': `${ground('#171034', '#5b3fb4', 0.3)}${stars(34)}
    ${light('halo', '#cbb8ff', 312, 126, 130)}
    <path d="M340 84a52 52 0 1 0 22 68 44 44 0 0 1-22-68Z" fill="#f3ecff"/>
    ${light('lamp', '#ffc27a', 168, 330, 150)}
    <path d="M96 448V388l52-92 44 26" stroke="#120c26" stroke-width="13" stroke-linejoin="round" fill="none"/>
    <path d="m176 296 62 36-40 30-54-32Z" fill="#120c26"/><rect y="404" width="448" height="44" fill="#120c26"/>
    <path d="M232 404l14-22h120l14 22Z" fill="#f3ecff" opacity=".85"/>`,
  'chay-jozve': `${ground('#3b2a72', '#a774d8', 0.4)}${light('warm', '#ffd9a6', 224, 240, 210)}${steam(224, 176)}
    <path d="M164 190h120c0 52-26 54-26 92s30 42 30 92H160c0-50 30-54 30-92s-26-40-26-92Z" fill="#fff" opacity=".28"/>
    <path d="M168 214h112c-4 36-22 42-22 68s26 38 30 82H160c4-44 30-56 30-82s-18-32-22-68Z" fill="#c8501e"/>
    <ellipse cx="224" cy="382" rx="106" ry="17" fill="#fff" opacity=".55"/>`,
  'panjere-baz': `${ground('#0f3a6e', '#9fd0ff')}${light('sun', '#fff3cf', 300, 150, 170)}
    ${hill(352, 46, '#2f6f8f', 0.7)}${hill(394, 34, '#1d4d6b')}
    <path d="M0 0H66V448H0ZM382 0h66V448H382Z" fill="#0b2444"/><path d="M66 0H382V22H66ZM66 426H382V448H66Z" fill="#0b2444"/>
    <path d="M66 22c92 60 20 190 84 404H66ZM382 22c-70 70-10 200-52 404h52Z" fill="#fff" opacity=".72"/>`,
  'bad-az-kelas': `${ground('#123a63', '#5ea4e6', 0.6)}${light('sky', '#d9efff', 330, 110, 190)}
    <path d="M52 330C120 240 190 300 236 216" stroke="#fff" stroke-width="5" stroke-dasharray="2 15" stroke-linecap="round" fill="none" opacity=".8"/>
    <path d="M372 96 196 172l62 30Z" fill="#fff"/><path d="M372 96 258 202l18 66Z" fill="#cfe6ff"/><path d="m258 202 18 66 10-44Z" fill="#86b8e8"/>
    ${each(8, n => `<rect x="${n * 56 + 2}" y="360" width="52" height="100" rx="7" fill="#dcebf8"/>`)}
    ${[0, 1, 3, 4, 5].map(n => `<rect x="${n * 56 + 42}" y="352" width="30" height="58" rx="5" fill="#0c2440"/>`).join('')}`,
  'baran-shishe': `${ground('#0d2036', '#31608c', 0.2)}${light('far', '#ffcf8f', 130, 300, 110)}${light('near', '#9cd1ff', 320, 210, 130)}
    ${each(46, n => {
      const r = 4 + ((n * 7) % 11)
      const [x, y] = spread(n, 448, 430)
      const trail =
        n % 6
          ? ''
          : `<rect x="${x - r / 3}" y="${y - 90}" width="${r / 1.5}" height="90" rx="3" fill="#fff" opacity=".1"/>`
      return `${trail}<ellipse cx="${x}" cy="${y}" rx="${r}" ry="${r * 1.15}" fill="#dcefff" opacity=".34"/><circle cx="${x - r / 3}" cy="${y - r / 3}" r="${r / 4}" fill="#fff" opacity=".85"/>`
    })}`,
  'asr-barani': `${ground('#23425f', '#7fa4bf')}
    ${each(34, n => {
      const [x, y] = spread(n, 470, 170)
      return `<path d="M${x} ${y + 190}l-9 34" stroke="#e4f2ff" stroke-width="3.5" stroke-linecap="round" opacity=".5"/>`
    })}
    <path d="M116 196a50 50 0 0 1 8-99 72 72 0 0 1 138-16 58 58 0 0 1 74 115Z" fill="#eef6fc"/>
    ${[44, 78, 112].map(r => `<ellipse cx="224" cy="398" rx="${r}" ry="${r / 5}" stroke="#fff" stroke-width="3.5" fill="none" opacity="${0.85 - r / 160}"/>`).join('')}`,
  'bad-sepidar': `${ground('#c9e58a', '#4c8a3c')}${light('sun', '#fffbd0', 110, 96, 150)}${hill(340, 30, '#3d7433')}
    ${[96, 168, 236, 318, 384]
      .map((x, n) => {
        const top = 84 + ((n * 37) % 60)
        return `<path d="M${x} 372C${x - 34} 290 ${x - 14} 170 ${x + 34} ${top}C${x + 44} 200 ${x + 38} 300 ${x} 372Z" fill="${n % 2 ? '#2c5f2b' : '#39762f'}"/><path d="M${x} 396V250" stroke="#24401d" stroke-width="6"/>`
      })
      .join('')}
    ${hill(392, 20, '#2a5526')}
    ${[130, 190].map(y => `<path d="M20 ${y}h120c30 0 30-34 6-34" stroke="#fff" stroke-width="6" stroke-linecap="round" fill="none" opacity=".55"/>`).join('')}`,
  'kafe-kuche': `${ground('#4a2312', '#d9783a', 0.3)}${light('lamp', '#ffe2ae', 224, 190, 220)}
    ${each(8, n => `<path d="M${n * 56} 0h56v62a28 28 0 0 1-56 0Z" fill="${n % 2 ? '#fff3e2' : '#b4451b'}"/>`)}
    ${steam(214, 230)}${cup(210, 270, '#fff3e2')}`,
  'fenjan-dovom': `${ground('#7a3d1c', '#f0a765', 0.5)}
    ${[
      [156, 168],
      [296, 296],
    ]
      .map(
        ([x, y]) =>
          `<circle cx="${x}" cy="${y! + 8}" r="104" fill="#3a1a0b" opacity=".3"/><circle cx="${x}" cy="${y}" r="104" fill="#fff3e2"/><circle cx="${x}" cy="${y}" r="70" fill="#ffdfb8"/><circle cx="${x}" cy="${y}" r="58" fill="#6b3414"/><path d="M${x} ${y! + 30}c-40-24-30-52-12-48 8 2 12 10 12 10s4-8 12-10c18-4 28 24-12 48Z" fill="#f3d3a6"/>`,
      )
      .join('')}`,
  'meh-sobh': `${ground('#57408f', '#f2c9c4')}${light('sun', '#fff2dd', 224, 190, 180)}<circle cx="224" cy="190" r="44" fill="#fff6ea"/>
    ${hill(262, 44, '#8a72b8', 0.55)}${hill(312, -36, '#6d56a4', 0.65)}${hill(356, 40, '#4d3a86', 0.8)}${hill(410, -24, '#33265f')}`,
}

// The covers are only the insides of a drawing, so each gets its `svg` element here, with the view
// box that the helpers count on. This runs as soon as the module is loaded, so importing it writes
// the pictures too.
await writeWebpPictures(
  'server/media/files',
  78,
  Object.entries(covers).map(([name, drawing]) => ({
    name,
    width: size,
    height: size,
    drawing: `<svg width="${size}" height="${size}" viewBox="0 0 448 448">${drawing}</svg>`,
  })),
)
