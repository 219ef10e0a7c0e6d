// Draws the pictures of the halloween theme: npx tsx scripts/assets/occasionPictures.ts
import { writeWebpPictures } from './writeWebpPictures'

const blur = (id: string, radius: number) =>
  `<filter id="${id}" filterUnits="userSpaceOnUse" x="0" y="0" width="100%" height="100%">
    <feGaussianBlur stdDeviation="${radius}"/>
  </filter>`

const stops = (...colors: string[]) =>
  colors.map((color, index) => `<stop offset="${index / (colors.length - 1)}" stop-color="${color}"/>`).join('')

// The pumpkin is drawn in a square of 200 units, and stands on the scene's floor at 194.

const pumpkinPaints = `
  <radialGradient id="rind" cx=".42" cy=".3" r=".78">${stops('#FFB75E', '#FF8A2E', '#E2620F', '#9C3608')}</radialGradient>
  <radialGradient id="farRind" cx=".5" cy=".28" r=".8">${stops('#F98F35', '#DF6412', '#86290A')}</radialGradient>
  <linearGradient id="stem">${stops('#8DB83A', '#5C8A24', '#35561A')}</linearGradient>
  <radialGradient id="fire" gradientUnits="userSpaceOnUse" cx="100" cy="148" r="62">
    ${stops('#FFFBD0', '#FFE36B', '#FFA92E')}
  </radialGradient>
  <radialGradient id="magic" gradientUnits="userSpaceOnUse" cx="100" cy="138" r="70">
    ${stops('#FFFFEA', '#E6FF9A', '#A9E22C')}
  </radialGradient>
  <linearGradient id="ray" x1="0" y1="1" x2="0" y2="0">${stops('#E6FF9AD0', '#B8F03C48', '#B8F03C00')}</linearGradient>
  ${blur('soft', 1.6)}${blur('haze', 5)}`

const mirrored = (path: string) => path + path.replace('<path', '<path transform="matrix(-1 0 0 1 200 0)"')

const rind = `
  <g stroke="#8E300A" stroke-opacity=".45" stroke-width=".9">
    ${mirrored('<path d="M92 80C66 62 22 76 20 128c-1 40 30 66 72 58Z" fill="url(#farRind)"/>')}
    ${mirrored('<path d="M98 82C72 66 40 86 39 132c0 42 28 68 59 57Z" fill="url(#rind)"/>')}
    <path d="M100 80c-24-6-34 24-34 56s12 58 34 57c22 1 34-25 34-57s-10-62-34-56Z" fill="url(#rind)"/>
  </g>
  <g fill="none" stroke="#FFE2B0" stroke-linecap="round" stroke-width="3" opacity=".5" filter="url(#soft)">
    <path d="M48 108q5-14 15-20M28 112q3-14 12-22"/>
  </g>`

const stem = `
  <path d="M108 76q10-12 21-8c9 4 4 13-2 10-4-3 2-10 12-9" fill="none" stroke="#6FA02B" stroke-width="1.8" stroke-linecap="round"/>
  <path d="M94 76C86 60 70 58 58 66c8 14 24 17 36 10Z" fill="#6FA02B"/>
  <path d="M94 76q-14-9-30-9" fill="none" stroke="#3F6619" stroke-width="1.2" stroke-linecap="round"/>
  <path d="M87 83c8-8 6-22 13-33q3-4 8-2l7 4q3 2 0 5c-7 7-8 18-1 26-8 5-19 5-27 0Z" fill="url(#stem)"/>
  <path d="M97 82c3-10 1-21 8-30" fill="none" stroke="#2F4C16" stroke-opacity=".5" stroke-width="1.2" stroke-linecap="round"/>`

const nose = '<path d="m100 131-6 10h12Z"/>'
const faces = {
  closed: `${mirrored('<path d="M74 107q-12 9-15 24 15 4 29-1-4-14-14-23Z"/>')}${nose}
    <path d="M55 145q12 7 25 9l1 7 10 1 1-7q28 1 53-10c-4 15-14 25-27 29l-1-7-10 2v7c-26 2-46-10-52-31Z"/>`,
  open: `${mirrored('<path d="M58 130c1-24 29-24 30 0-8-10-22-10-30 0Z"/>')}${nose}
    <path d="M54 143q12 6 26 7l1 8 10 1 1-8q29 1 54-8c-4 24-23 38-46 38s-42-14-46-38Z"/>`,
}

/** The darker copy that shows above the light is the cut edge of the rind. */
const carved = (face: string, light: string) => `
  <clipPath id="cut">${face}</clipPath>
  <g fill="#B9500C" stroke="#6E2306" stroke-width="2.2" stroke-linejoin="round">${face}</g>
  <g clip-path="url(#cut)"><g fill="url(#${light})" transform="translate(0 2.4)">${face}</g></g>`

const cutRim = 'M58 85l9-7 11 1 9-5 13 2 13-2 9 5 11-1 9 7-7 7-11 0-10 6-14-3-14 3-10-6-11 0Z'
const ray = '<path d="M64 86 42 12h116l-22 74q-36 14-72 0Z" fill="url(#ray)" filter="url(#haze)"/>'

const pumpkins = {
  'pumpkin-closed': `${rind}
    <ellipse cx="100" cy="83" rx="22" ry="6" fill="#7A2707" opacity=".6" filter="url(#soft)"/>
    <path d="m62 84 4 7 10 1 10 6 14-3 14 3 10-6 10-1 4-7" fill="none" stroke="#7A2707" stroke-width="1.4" stroke-linejoin="round" stroke-linecap="round"/>
    ${stem}${carved(faces.closed, 'fire')}`,
  'pumpkin-open': `${rind}
    <path d="${cutRim}" fill="#F3FFC2" stroke="#FFC877" stroke-width="3.4" stroke-linejoin="round"/>
    <g opacity=".55">${ray}</g>
    <g transform="translate(42 -34) rotate(24 100 82) translate(100 82) scale(.82) translate(-100 -82)">
      <path d="${cutRim}" fill="#FFD58A" transform="translate(0 4)"/>
      <path d="M58 85q10-17 42-14 32-3 42 14l-7 7-11 0-10 6-14-3-14 3-10-6-11 0Z" fill="url(#rind)"/>
      ${stem}
    </g>
    ${carved(faces.open, 'magic')}`,
}

// These lie over the pumpkin, and the style sheet flickers their opacity.
const glows = {
  'glow-closed': `<g fill="#FFD24A" filter="url(#haze)">${faces.closed}</g>
    <g fill="#FFFBD8" opacity=".7" filter="url(#soft)">${faces.closed}</g>`,
  'glow-open': `${ray}<g fill="#CFFF5E" filter="url(#haze)">${faces.open}<path d="${cutRim}"/></g>
    <g fill="#FFFFEE" opacity=".7" filter="url(#soft)">${faces.open}</g>`,
}

const square =
  (size: number) =>
  ([name, shapes]: [string, string]) => ({
    name,
    width: size,
    height: size,
    drawing: `<svg viewBox="0 0 200 200" width="${size}" height="${size}"><defs>${pumpkinPaints}</defs>${shapes}</svg>`,
  })

const placed =
  (shape: string) =>
  (x: number, y: number, scale: number, turn = 0) =>
    `<g transform="translate(${x} ${y}) rotate(${turn}) scale(${scale})">${shape}</g>`

const batWing = 'M0-3 3-9 5-3Q16-16 34-9 26-5 26 3 19-2 15 6 8 2 0 11Z'
const bat = placed(`<path d="${batWing}"/><path d="${batWing}" transform="matrix(-1 0 0 1 .4 0)"/>`)

const tree = placed(`
  <path d="M-22 10C-6-30-18-70-4-120L4-118C0-70 14-40 22 10Z"/>
  <g fill="none" stroke="currentColor" stroke-linecap="round">
    <path d="M0-116q6-34-10-58M-2-70q34-8 46-48M-4-92q-30-6-42-36" stroke-width="8"/>
    <path d="M-10-174q-8-14-2-30M1-140q22-8 28-36M44-118q6-18 26-24M30-90q24 2 38-10M-46-128q-4-18-22-24M-34-108q-20 4-34-6" stroke-width="4"/>
    <path d="M29-176q4-10 14-12M-8-170q-16-2-24-14M48-128q-6-12-2-24M-50-138q8-10 4-24" stroke-width="2.4"/>
  </g>`)

const house = placed(`
  <path d="M-46 20v-58h-8l26-32 16 19v-37h-8L4-140l24 52h-8v44h18l20 24h-8v40Z"/>
  <path d="M-1-62v-12a5 5 0 0 1 10 0v12ZM-33-20v-10a5 5 0 0 1 10 0v10ZM24-4v-10h10v10Z" fill="#FFB45C"/>`)

const moon = placed(`
  <circle r="330" fill="url(#moonlight)"/><circle r="100" fill="url(#moon)"/>
  <g fill="#D9AE7C" opacity=".3">
    <circle cx="-34" cy="-26" r="19"/><circle cx="32" cy="34" r="25"/><circle cx="38" cy="-44" r="10"/><circle cx="-42" cy="42" r="9"/>
  </g>`)

/** The stars are scattered by irrational steps, so that every run draws the same sky. */
const stars = (count: number, width: number, height: number) =>
  Array.from({ length: count }, (_, index) => {
    const share = (step: number) => (index * index * step) % 1
    const [x, y] = [share(Math.SQRT2) * width, share(Math.PI) * height]
    return `<circle cx="${x}" cy="${y}" r="${0.9 + 1.5 * share(Math.E)}" fill="#FFF4E6" opacity="${0.2 + 0.5 * share(Math.LN2)}"/>`
  }).join('')

const night = (name: string, width: number, height: number, shapes: string) => ({
  name,
  width,
  height,
  drawing: `<svg width="${width}" height="${height}">
    <linearGradient id="sky" x2="0" y2="1">${stops('#171230', '#2A1A4A', '#46246A', '#7A3A66')}</linearGradient>
    <radialGradient id="moon" cx=".4" cy=".35" r=".7">${stops('#FFF8E4', '#FFDFA6')}</radialGradient>
    <radialGradient id="moonlight">${stops('#FFD9A090', '#FFC58A40', '#D890C014', '#D890C000')}</radialGradient>
    <linearGradient id="dusk">${stops('#17123000', '#17123010', '#171230A8', '#171230D0')}</linearGradient>
    ${blur('mist', 18)}
    <rect width="100%" height="100%" fill="url(#sky)"/>${shapes}
  </svg>`,
})

const silhouette = (color: string, shapes: string) => `<g fill="${color}" color="${color}">${shapes}</g>`
const mist = (x: number, y: number, radius: number) =>
  `<ellipse cx="${x}" cy="${y}" rx="${radius}" ry="22" fill="#B58AE0" opacity=".24" filter="url(#mist)"/>`

// The card's text stands on the right, so that side is kept dark and calm.
const wideNight = `${stars(70, 1200, 330)}${moon(490, 80, 0.42)}
  ${silhouette('#150E2A', bat(524, 94, 0.75, -14) + bat(414, 60, 0.55, 12) + bat(596, 52, 0.42, -6))}
  ${silhouette('#2B1A4C', `<path d="M0 370q160-70 340-20 170-26 300-12 260 60 560-20v162H0Z"/>${house(590, 336, 0.62)}`)}
  ${mist(420, 386, 420)}
  ${silhouette('#130E26', `<path d="M0 396q300-26 600 12t600-14v86H0Z"/>${tree(96, 392, 1.35, 4)}${tree(1130, 404, 1.2, -5)}`)}
  <rect width="100%" height="100%" fill="url(#dusk)"/>`

// A wide screen shows only the lowest third of this picture.
const tallNight = `${stars(150, 1080, 1050)}${moon(270, 400, 1.05)}
  ${silhouette('#150E2A', bat(330, 440, 1.7, -14) + bat(500, 310, 1.1, 10) + bat(800, 470, 1.25, -8) + bat(900, 390, 0.8, 14))}
  ${silhouette('#2E1B50', `<path d="M0 1170q200-70 440-10c150 30 280-30 400-50q130-20 240 20v220H0Z"/>${house(920, 1104, 0.85)}`)}
  ${mist(540, 1200, 560)}
  ${silhouette('#150F29', `<path d="M0 1210q270 0 540 30t540-10v120H0Z"/>${tree(90, 1220, 2.3, 3)}${tree(1050, 1240, 1.05, -6)}`)}`

await writeWebpPictures('public/occasions/halloween', 84, [
  ...Object.entries(pumpkins).map(square(600)),
  // The glows are blurred, so half the size looks the same.
  ...Object.entries(glows).map(square(300)),
  night('night-wide', 1200, 480, wideNight),
  night('night-tall', 1080, 1350, tallNight),
])
