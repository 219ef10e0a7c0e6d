// Makes the pictures that the tutor shows of the sample books' figures: npx tsx scripts/books/figurePictures.ts
import { mkdirSync, writeFileSync } from 'node:fs'
import path from 'node:path'
import { chromium, type Page } from 'playwright-core'
import { blocksOf } from '../../server/library/pageTexts'
import { sampleBooks } from '../../server/library/sampleBooks'
import { findChromium, root } from '../prepare.mjs'
import { drawFigure } from './figures'
import { openSheet, takePicture } from './press'

const folder = path.join(root, 'server/figures/pictures')
const width = 900

/** Puts the drawing on the page without the empty field around it, and returns its width divided by its height. */
const showFigure = (page: Page, drawing: string) =>
  page.evaluate(svg => {
    // A shape's box doesn't include the thickness of its lines.
    const margin = 14
    document.body.innerHTML = `<figure style="margin: 0">${svg}</figure>`
    const figure = document.querySelector('svg') as SVGSVGElement
    const { x, y, width, height } = figure.getBBox()
    const [wholeWidth, wholeHeight] = [width + 2 * margin, height + 2 * margin]
    figure.setAttribute('viewBox', `${x - margin} ${y - margin} ${wholeWidth} ${wholeHeight}`)
    figure.style.cssText = 'padding: 0; border-radius: 0; background: #fff'
    return wholeWidth / wholeHeight
  }, drawing)

mkdirSync(folder, { recursive: true })
const browser = await chromium.launch({ executablePath: findChromium() ?? undefined })
const aspects: Record<string, number> = {}
for (const book of sampleBooks) {
  const names = blocksOf(book).flatMap(block => (block.kind === 'figure' ? [block.figure] : []))
  // A collection has the figures of its members.
  const fresh = names.filter(name => !(name in aspects))
  if (!fresh.length) continue
  const page = await openSheet(browser, book)
  for (const name of fresh) {
    aspects[name] = Number((await showFigure(page, drawFigure(name))).toFixed(3))
    writeFileSync(path.join(folder, `${name}.webp`), await takePicture(page, 'svg', width))
  }
  await page.close()
  console.log(`${book.slug}: ${fresh.length} figures`)
}
await browser.close()
writeFileSync(path.join(folder, 'aspects.json'), `${JSON.stringify(aspects, null, 2)}\n`)
