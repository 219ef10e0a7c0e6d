import { toPersianDigits } from '@/core/format/persian'
import { type SampleBook, type Subject, subjects } from '../../server/library/sampleBooks'
import { times } from './figureParts'

// One family of covers: a low sun, the subject's own shape before it, and a ground to stand on. 500 by 700.

const at = (angle: number, radius: number, x = 250, y = 420) =>
  `${(x + Math.cos(angle) * radius).toFixed(1)} ${(y + Math.sin(angle) * radius).toFixed(1)}`

const leaf = (x: number, y: number, turn: number, size: number, kind: string) => `
  <g transform="translate(${x} ${y}) rotate(${turn}) scale(${size})">
    <path d="M0 0C-70 -60 -70 -170 0 -240C70 -170 70 -60 0 0Z" class="${kind}"/>
    <path d="M0 0V-210M0 -50L34 -92M0 -50L-34 -92M0 -105L32 -145M0 -105L-32 -145M0 -155L20 -182M0 -155L-20 -182" class="vein"/>
  </g>`

/** By subject; `turn` tells the books of one subject apart. */
const drawings: Partial<Record<Subject, (turn: number) => string>> = {
  bio: turn => `
    ${leaf(250, 600, -52 + turn * 6, 0.92, 'deep')}${leaf(250, 600, 52 - turn * 6, 0.92, 'deep')}
    ${leaf(250, 600, -24, 1.18, 'mid')}${leaf(250, 600, 26, 1.18, 'mid')}${leaf(250, 604, 0, 1.42, 'white')}
    ${times(3 + (turn % 3), i => `<circle cx="${92 + i * 76}" cy="${226 + ((i * 47) % 60)}" r="${10 + i * 3}" class="spark"/>`)}`,
  chem: turn => `
    <path d="M206 258H294V368L392 556Q410 600 362 600H138Q90 600 108 556L206 368Z" class="glass"/>
    <path d="M158 468Q204 ${446 + turn * 4} 250 468T342 468L392 556Q410 600 362 600H138Q90 600 108 556Z" class="white"/>
    <rect x="190" y="240" width="120" height="26" rx="13" class="white"/>
    ${[
      [206, 520, 16],
      [262, 552, 22],
      [314, 512, 12],
      [238, 404, 11],
      [268, 350, 8],
      [246, 204, 13],
      [284, 172, 8],
    ]
      .map(([x, y, r], i) => `<circle cx="${x}" cy="${y}" r="${r}" class="${i < 3 ? 'deep' : 'spark'}"/>`)
      .join('')}`,
  phys: turn => `
    ${times(3, i => `<ellipse cx="250" cy="420" rx="190" ry="66" transform="rotate(${i * 60 + turn * 10} 250 420)" class="orbit"/>`)}
    <circle cx="250" cy="420" r="46" class="white"/><circle cx="250" cy="420" r="20" class="deep"/>
    ${times(3, i => `<circle cx="440" cy="420" r="15" transform="rotate(${i * 60 + turn * 10 + 180 * (i % 2)} 250 420)" class="spark"/>`)}`,
  math: turn =>
    [
      `<path d="M96 560L250 250L404 560Z" class="white"/><path d="M250 250L404 560H250Z" class="half"/>
      <circle cx="250" cy="464" r="94" class="deepline"/><path d="M250 250V560M132 560A36 36 0 0 0 114 526" class="deepline thin"/>
      <rect x="76" y="250" width="62" height="62" rx="8" transform="rotate(18 107 281)" class="spark"/><circle cx="404" cy="296" r="34" class="mid"/>`,
      `<path d="M250 246L404 334V510L250 598L96 510V334Z" class="white"/><path d="M250 422L404 334V510L250 598Z" class="half"/>
      <path d="M250 246L404 334L250 422L96 334Z" class="spark"/><path d="M250 422V598M96 334L250 422L404 334" class="deepline"/>`,
      `<path d="M70 420H430M250 230V600" class="orbit"/>
      <path d="M70 420C120 210 190 210 250 420S380 630 430 420" class="whiteline"/>
      ${[
        [115, 300],
        [250, 420],
        [385, 540],
      ]
        .map(([x, y]) => `<circle cx="${x}" cy="${y}" r="22" class="spark"/>`)
        .join('')}`,
      `${times(4, i => `<rect x="${92 + i * 84}" y="${500 - i * 70}" width="64" height="${100 + i * 70}" rx="10" class="${i % 2 ? 'half' : 'white'}"/>`)}
      <path d="M92 430L206 352L290 300L408 214" class="sparkline"/><circle cx="408" cy="214" r="20" class="spark"/>`,
    ][turn % 4] ?? '',
  geo: turn => `
    <path d="M-10 600L150 ${300 + turn * 6}L262 470L350 360L510 600Z" class="mid"/>
    <path d="M150 ${300 + turn * 6}L196 388L160 376L132 400L104 380Z" class="white"/><path d="M350 360L392 420L356 412L318 414L330 386Z" class="white"/>
    ${times(5, i => `<path d="M-10 ${520 + i * 30}Q120 ${480 + i * 30} 250 ${524 + i * 30}T510 ${510 + i * 30}" class="contour"/>`)}`,
  persian: turn => `
    <path d="M250 560Q170 500 60 526V330Q170 304 250 366Q330 304 440 330V526Q330 500 250 560Z" class="white"/>
    <path d="M250 366V560" class="deepline"/>
    ${times(4, i => `<path d="M96 ${374 + i * 34}Q164 ${362 + i * 34} 222 ${394 + i * 34}M404 ${374 + i * 34}Q336 ${362 + i * 34} 278 ${394 + i * 34}" class="deepline thin"/>`)}
    <g transform="translate(${200 + turn * 14} ${236 - turn * 4}) rotate(-8)"><path d="M0 0Q46 -66 112 -30Q70 -30 62 12Q20 32 0 0Z" class="spark"/><path d="M30 4Q56 44 20 70Q10 34 30 4Z" class="mid"/></g>`,
  science: turn => `
    <path d="M250 600V420" class="stem"/>${leaf(250, 470, -58, 0.6, 'white')}${leaf(250, 500, 58, 0.6, 'white')}
    <circle cx="250" cy="350" r="112" class="lens"/><path d="M330 432L396 506" class="handle"/>
    <g transform="rotate(${turn * 22} 250 350)">${times(6, i => `<circle cx="${at((i * Math.PI) / 3, 54, 250, 350).replace(' ', '" cy="')}" r="25" class="white"/>`)}</g>
    <circle cx="250" cy="350" r="25" class="spark"/>`,
  health: turn => `
    <path d="M250 590C90 480 74 360 146 310C198 276 240 312 250 346C260 312 302 276 354 310C426 360 410 480 250 590Z" class="white"/>
    <path d="M66 ${440 + turn}H178L206 386L246 500L282 408L300 ${440 + turn}H434" class="pulse"/>`,
  psychology: () => {
    const spiral = Array.from({ length: 60 }, (_, i) => at(i / 5, 8 + i * 1.35, 250, 388)).join('L')
    return `
    <path d="M300 600V548H350Q382 548 380 512L378 476L408 462Q384 428 380 388C366 282 250 238 168 288C92 336 96 448 168 500V600Z" class="white"/>
    <path d="M${spiral}" class="deepline"/><circle cx="250" cy="388" r="13" class="spark"/>`
  },
  history: () => `
    <path d="M70 600V330Q70 300 100 300H400Q430 300 430 330V600Z" class="mid"/>
    <path d="M150 600V440Q150 356 250 310Q350 356 350 440V600Z" class="white"/>
    <path d="M190 600V462Q190 404 250 370Q310 404 310 462V600Z" class="deep"/>
    ${times(9, i => `<path d="M${92 + i * 40} 300l17 -26l17 26z" class="spark"/>`)}`,
  network: () => {
    const nodes = [
      [250, 420],
      [110, 330],
      [390, 310],
      [140, 540],
      [372, 540],
      [250, 250],
    ] as const
    const links = [
      [0, 1],
      [0, 2],
      [0, 3],
      [0, 4],
      [0, 5],
      [1, 5],
      [2, 5],
      [3, 4],
      [1, 3],
      [2, 4],
    ] as const
    return `${links.map(([a, b]) => `<path d="M${nodes[a].join(' ')}L${nodes[b].join(' ')}" class="orbit"/>`).join('')}
      ${nodes.map(([x, y], i) => `<circle cx="${x}" cy="${y}" r="${i ? 30 : 54}" class="${i % 2 ? 'spark' : 'white'}"/>`).join('')}
      <path d="M226 420h48M250 396v48" class="deepline"/>`
  },
}

export function coverArt({ subject, id }: SampleBook): string {
  const { color, shade, light } = subjects[subject]
  const turn = Math.floor(id / 100) + (id % 100)
  return `<svg viewBox="0 0 500 700" preserveAspectRatio="xMidYMid slice" class="art" style="--color:${color};--shade:${shade};--light:${light}">
    <defs><linearGradient id="sky" x2="0" y2="1"><stop stop-color="${color}"/><stop offset="1" stop-color="${shade}"/></linearGradient></defs>
    <rect width="500" height="700" fill="url(#sky)"/>
    <circle cx="250" cy="420" r="218" class="sun"/><circle cx="250" cy="420" r="164" class="sun"/>
    ${drawings[subject]?.(turn) ?? ''}
    <path d="M0 594Q130 560 262 592T500 584V700H0Z" class="ground"/>
  </svg>`
}

/** The front of a book: its drawing, its name, and the grades it is for. */
export function coverPage(book: SampleBook, subtitle: string): string {
  const grades = book.grades.length > 1 ? `${book.grades[0]} تا ${book.grades.at(-1)}` : `${book.grades[0]}`
  return `<div class="cover">${coverArt(book)}
    <h1>${book.label}</h1><p class="subtitle">${subtitle}</p><p class="grade">${toPersianDigits(grades)}</p></div>`
}
