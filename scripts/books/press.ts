import { readFileSync } from 'node:fs'
import path from 'node:path'
import type { Browser, Page } from 'playwright-core'
import type { PageBlock } from '../../server/library/pageTexts'
import { bookmarksOf, type PrintedBook } from '../../server/library/printedFiles'
import { type SampleBook, subjects } from '../../server/library/sampleBooks'
import { root } from '../prepare.mjs'
import { bookPages, chapterStart } from './bookPages'
import type { BookText } from './bookText'
import { layOut } from './layOut'
import { addOutline, readPdf, rotatePage, writePdf } from './pdfObjects'
import { mendTextLayer } from './textLayer'

const face = (name: string, weight: number) => {
  const font = readFileSync(path.join(root, `node_modules/vazirmatn/fonts/webfonts/Vazirmatn-${name}.woff2`))
  return `@font-face { font-family: Vazirmatn; font-weight: ${weight}; src: url(data:font/woff2;base64,${font.toString('base64')}) }`
}
export const fontFaces = face('Regular', 400) + face('Bold', 700)
const bookStyle = readFileSync(path.join(import.meta.dirname, 'book.css'), 'utf8')

export function coloursOf({ subject }: SampleBook) {
  const { color, shade, light } = subjects[subject]
  return `--color:${color};--shade:${shade};--light:${light};--soft:color-mix(in srgb, ${color}, #fff 91%)`
}

/** A browser page with the book's fonts and colours. */
export async function openSheet(browser: Browser, book: SampleBook, body = ''): Promise<Page> {
  const size = Math.max(...book.grades) < 4 ? 'young' : ''
  const page = await browser.newPage({ viewport: { width: 540, height: 756 } })
  await page.setContent(
    `<!doctype html><html lang="fa" dir="rtl"><title>${book.label}</title><style>${fontFaces}${bookStyle}</style>
    <body class="${size}" style="${coloursOf(book)}">${body}</body></html>`,
  )
  // The tool that runs this file marks functions with a helper that the page does not have.
  await page.evaluate('globalThis.__name = value => value')
  await page.evaluate(() => Promise.all([...document.fonts].map(font => font.load())))
  return page
}

/** A part of the page as a picture of the given width. */
export async function takePicture(page: Page, selector: string, width: number): Promise<Buffer> {
  const box = await page.locator(selector).boundingBox()
  if (!box) throw new Error(`Nothing to see at ${selector}`)
  const devtools = await page.context().newCDPSession(page)
  const clip = { ...box, scale: width / box.width }
  const { data } = await devtools.send('Page.captureScreenshot', { format: 'webp', quality: 80, clip })
  return Buffer.from(data, 'base64')
}

export async function printBook(browser: Browser, book: SampleBook, text: BookText) {
  const { contents, flows, firstFlow } = bookPages(book, text)
  const page = await openSheet(browser, book)
  const laidOut = await page.evaluate(layOut, { flows, firstFlow, label: book.label })
  const pdf = readPdf(mendTextLayer(await page.pdf({ preferCSSPageSize: true, printBackground: true, tagged: false })))
  await page.close()

  const spanOf = (id: string) => laidOut.spans[id] ?? { start: 0, end: 0 }
  const outline: PrintedBook = {
    pages: laidOut.pages,
    printed_page_start: laidOut.printedStart,
    chapters: text.chapters.map((chapter, index) => ({
      label: chapter.title,
      start: spanOf(chapterStart(chapter, index)).start,
      end: spanOf(`${index + 1}.${chapter.review.length ? 'review' : chapter.lessons.length}`).end,
      lessons: chapter.lessons.map((lesson, at) => ({
        label: lesson.title,
        ...(laidOut.spans[`${index + 1}.${at + 1}`] ?? { start: null, end: null }),
      })),
    })),
  }
  for (const { id } of flows.filter(({ layout }) => layout === 'turned')) {
    for (let turned = spanOf(id).start; turned <= spanOf(id).end; turned++) rotatePage(pdf, turned)
  }
  if (book.bookmarks) addOutline(pdf, bookmarksOf(outline))
  const blocks = laidOut.placed.map(({ block, page }): PageBlock => ({ page, ...contents[block]! }))
  return { pdf: writePdf(pdf), outline, blocks }
}
