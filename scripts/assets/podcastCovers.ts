// Draws the covers of the official podcasts: npx tsx scripts/assets/podcastCovers.ts
import { writeWebpPictures } from './writeWebpPictures'

const size = 320

const ground = (from: string, to: string) =>
  `<defs><linearGradient id="ground" x1="0" y1="0" x2=".5" y2="1"><stop stop-color="${from}"/><stop offset="1" stop-color="${to}"/></linearGradient></defs><rect width="320" height="320" fill="url(#ground)"/>`
const glow = (x: number, y: number, r: number, color: string) =>
  `<defs><radialGradient id="glow"><stop stop-color="${color}"/><stop offset="1" stop-color="${color}" stop-opacity="0"/></radialGradient></defs><circle cx="${x}" cy="${y}" r="${r}" fill="url(#glow)"/>`
const each = (count: number, draw: (n: number) => string) => Array.from({ length: count }, (_, n) => draw(n)).join('')

/** A point on a circle around the middle of the picture; a turn of 0 is at the top. */
const around = (turn: number, radius: number) =>
  [160 + radius * Math.sin(2 * Math.PI * turn), 160 - radius * Math.cos(2 * Math.PI * turn)]
    .map(value => value.toFixed(1))
    .join(' ')

const closedBook = (x: number, y: number, width: number, color: string, edge: string) =>
  `<g transform="translate(${x} ${y})"><rect width="${width}" height="34" rx="8" fill="${color}"/>
    <rect x="14" y="8" width="${width - 14}" height="18" rx="3" fill="${edge}"/>
    <path d="M22 14H${width}M22 20H${width}" stroke="${color}" stroke-width="1.6" opacity=".35"/></g>`

const covers: Record<string, string> = {
  // Two arrows go round from the closed book back to it.
  yadavari: `${ground('#6f8ff5', '#4a36b3')}${glow(160, 160, 150, '#b9c9ff88')}
    <g fill="none" stroke="#fff" stroke-width="13" stroke-linecap="round" stroke-linejoin="round">
      <path d="M${around(0.06, 104)}A104 104 0 0 1 ${around(0.42, 104)}M${around(0.56, 104)}A104 104 0 0 1 ${around(0.92, 104)}"/>
      <path d="m${around(0.42, 104)} 30-6M${around(0.42, 104)} l-8-29M${around(0.92, 104)} l-30 6M${around(0.92, 104)} l8 29"/>
    </g>
    <g transform="rotate(-7 160 160)"><rect x="112" y="104" width="96" height="116" rx="12" fill="#fff"/>
      <rect x="112" y="104" width="20" height="116" rx="8" fill="#ffd479"/>
      <path d="M156 146a15 15 0 1 1 22 13c-6 4-8 7-8 14" fill="none" stroke="#4a36b3" stroke-width="9" stroke-linecap="round"/>
      <circle cx="170" cy="192" r="6" fill="#4a36b3"/></g>`,
  'shab-emtehan': `${ground('#1b1240', '#6a4fd0')}
    ${each(16, n => `<circle cx="${(n * 97 + 24) % 320}" cy="${(n * 53 + 18) % 170}" r="${1.4 + (n % 3)}" fill="#fff" opacity="${0.4 + (n % 3) * 0.2}"/>`)}
    ${glow(212, 96, 110, '#d9ccffaa')}
    <path d="M226 44a54 54 0 1 0 34 78 46 46 0 0 1-34-78Z" fill="#fff3cf"/>
    <rect y="272" width="320" height="48" fill="#150d33"/>
    ${closedBook(62, 238, 176, '#ff9f6b', '#fff6ea')}${closedBook(84, 204, 150, '#8fd3ff', '#fff6ea')}
    ${closedBook(70, 170, 142, '#b79cff', '#fff6ea')}
    <path d="M182 170v46l-9-9-9 9v-46Z" fill="#ff5f6d"/>`,
  'bist-o-panj': `${ground('#a274ea', '#3f48b8')}
    <circle cx="160" cy="160" r="106" fill="#fff"/><path d="M160 160V66A94 94 0 0 1 ${around(5 / 12, 94)}Z" fill="#c9f25a"/>
    ${each(12, n => `<path d="M${around(n / 12, 92)}L${around(n / 12, n % 3 ? 84 : 76)}" stroke="#3b2f7d" stroke-width="${n % 3 ? 4 : 7}" stroke-linecap="round"/>`)}
    <path d="M160 160L${around(5 / 12, 68)}M160 160V92" stroke="#3b2f7d" stroke-width="10" stroke-linecap="round"/>
    <circle cx="160" cy="160" r="11" fill="#3b2f7d"/>`,
  'test-zamandar': `${ground('#8c6cf2', '#3a2f9c')}
    <g transform="rotate(-6 160 160)"><rect x="76" y="48" width="160" height="232" rx="18" fill="#fff"/>
      ${each(5, row =>
        each(4, choice => {
          const isChosen = [2, 0, 3, 1][row] === choice
          const look = isChosen ? 'fill="#5a3fc4"' : 'fill="none" stroke="#cfc6f2" stroke-width="4"'
          return `<circle cx="${122 + choice * 29}" cy="${84 + row * 40}" r="10" ${look}/>`
        }),
      )}
      ${each(5, row => `<rect x="90" y="${81 + row * 40}" width="12" height="6" rx="3" fill="#cfc6f2"/>`)}</g>
    <g transform="translate(196 236) rotate(-42)"><path d="M0 0 26-13H122V13H26Z" fill="#ffc24b"/><path d="M0 0 26-13V13Z" fill="#ffe9c4"/>
      <path d="M0 0 10-5V5Z" fill="#2a2150"/><rect x="104" y="-13" width="22" height="26" rx="5" fill="#ff7c8a"/></g>`,
}

await writeWebpPictures(
  'server/podcasts/files',
  82,
  Object.entries(covers).map(([name, art]) => ({
    name,
    width: size,
    height: size,
    drawing: `<svg xmlns="http://www.w3.org/2000/svg" width="${size}" height="${size}" viewBox="0 0 320 320">${art}</svg>`,
  })),
)
