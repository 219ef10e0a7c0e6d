// Renders the app's icons from the logo: npx tsx scripts/assets/logoIcons.ts
import path from 'node:path'
import { chromium } from 'playwright-core'
import { sparkPath, tailPath } from '../../src/ui/brand/logoArt'
import { findChromium, root } from '../prepare.mjs'

// The still logo fills a square of 88 units around (55, 49) of its drawing space.
const logo = (mark: string, ember: string) => `
  <g fill="none" stroke="${mark}" stroke-width="10" stroke-linecap="round">
    <circle cx="74" cy="68" r="20"/>
    <path d="${tailPath}"/>
  </g>
  <path d="${sparkPath}" fill="${ember}"/>`

/** `share` is how much of the icon's width the logo takes, `corner` the ground's radius as a share of it. */
function drawing({ share, corner }: { share: number; corner: number | null }) {
  const side = 88 / share
  const [x, y] = [55 - side / 2, 49 - side / 2]
  const square = `<rect x="${x}" y="${y}" width="${side}" height="${side}" rx="${(corner ?? 0) * side}" fill="#0B0F14"/>`
  return `<svg xmlns="http://www.w3.org/2000/svg" width="100%" height="100%" viewBox="${x} ${y} ${side} ${side}">
    ${corner === null ? logo('#FFFFFF', '#FFFFFF') : square + logo('#B8F03C', '#FF8A3D')}
  </svg>`
}

const icons = [
  { file: 'icon-192.png', size: 192, share: 0.64, corner: 0.23 },
  { file: 'icon-512.png', size: 512, share: 0.64, corner: 0.23 },
  // Launchers cut any shape out of this one, down to a circle of four fifths.
  { file: 'icon-512-maskable.png', size: 512, share: 0.56, corner: 0 },
  { file: 'icon-180.png', size: 180, share: 0.62, corner: 0 },
  // Android takes only the shape of a notification's badge.
  { file: 'badge-96.png', size: 96, share: 0.92, corner: null },
]

const browser = await chromium.launch({ executablePath: findChromium() ?? undefined })
for (const { file, size, ...look } of icons) {
  const page = await browser.newPage({ viewport: { width: size, height: size } })
  await page.setContent(`<style>body { margin: 0 } svg { display: block }</style>${drawing(look)}`)
  await page.screenshot({ path: path.join(root, 'public/logo', file), omitBackground: true })
  await page.close()
}
await browser.close()
