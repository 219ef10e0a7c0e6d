import { mkdirSync, writeFileSync } from 'node:fs'
import path from 'node:path'
import { chromium } from 'playwright-core'
import { findChromium, root } from '../prepare.mjs'

interface Picture {
  name: string
  width: number
  height: number
  /** HTML or SVG. Whatever it leaves unpainted stays transparent. */
  drawing: string
}

/** Draws each picture in a browser and writes it as WebP into the folder, which is relative to the project's root. */
export async function writeWebpPictures(folder: string, quality: number, pictures: Picture[]) {
  mkdirSync(path.join(root, folder), { recursive: true })
  const browser = await chromium.launch({ executablePath: findChromium() ?? undefined })
  const page = await browser.newPage()
  const devtools = await page.context().newCDPSession(page)
  await devtools.send('Emulation.setDefaultBackgroundColorOverride', { color: { r: 0, g: 0, b: 0, a: 0 } })
  for (const { name, width, height, drawing } of pictures) {
    await page.setViewportSize({ width, height })
    await page.setContent(`<style>body { margin: 0 } svg { display: block }</style>${drawing}`)
    const { data } = await devtools.send('Page.captureScreenshot', { format: 'webp', quality })
    writeFileSync(path.join(root, folder, `${name}.webp`), Buffer.from(data, 'base64'))
  }
  await browser.close()
}
