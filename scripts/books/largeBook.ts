import { createRandom } from '../../server/core/random'
import {
  addObject,
  addOutline,
  addStream,
  type Bookmark,
  editObject,
  idAt,
  objectOf,
  type PdfObjects,
  pageIds,
  readPdf,
  rootId,
  writePdf,
} from './pdfObjects'

const strip = { width: 800, height: 56 }

/** A grainy picture of 134 kB. Each page has its own, so that no viewer can get by with one. */
function addStrip(pdf: PdfObjects, page: number) {
  const random = createRandom(page)
  const pixels = Buffer.alloc(strip.width * strip.height * 3)
  for (let at = 0; at < pixels.length; at++) pixels[at] = random(0, 39) + (at % 3 === 1 ? 216 : 196)
  const size = `/Width ${strip.width} /Height ${strip.height}`
  const entries = `/Type /XObject /Subtype /Image ${size} /ColorSpace /DeviceRGB /BitsPerComponent 8 `
  return addStream(pdf, pixels.toString('latin1'), entries)
}

/**
 * Binds pages of a printed book into a thick and heavy one; `pages` says which page of the source each new page is.
 * It needs no browser, so that a test can ask for the book and have it within seconds. A picture covers the old page
 * number, and the new one is written on it.
 */
export function bindLargeBook(source: Uint8Array, pages: number[], printedStart: number, outline: Bookmark[]): Buffer {
  const pdf = readPdf(source)
  const sourceIds = pageIds(pdf)
  const tree = addObject(pdf, `<</Type /Pages /Count ${pages.length} /Kids []>>`)
  const font = addObject(pdf, '<</Type /Font /Subtype /Type1 /BaseFont /Helvetica>>')
  const saveState = addStream(pdf, 'q')

  const ids = pages.map((sourcePage, index) => {
    const original = objectOf(pdf, sourceIds[sourcePage - 1] ?? 0)
    const printed = index + 2 - printedStart
    const number = `0 g BT /Folio 10 Tf 190 14 Td (${printed}) Tj ET`
    const foot = addStream(pdf, printed > 0 ? `Q q 398 0 0 32 0 0 cm /Strip Do Q ${number}` : 'Q')
    const page = original
      .slice(original.indexOf('<<'), original.lastIndexOf('endobj'))
      .replace(/\/Parent \d+/, `/Parent ${tree}`)
      .replace(/\/Contents (\d+ 0 R)/, `/Contents [${saveState} 0 R $1 ${foot} 0 R]`)
    const withStrip = addResource(page, 'XObject', `/Strip ${addStrip(pdf, index + 1)} 0 R`)
    return addObject(pdf, addResource(withStrip, 'Font', `/Folio ${font} 0 R`))
  })

  editObject(pdf, tree, '[]', `[${ids.map(id => `${id} 0 R`).join(' ')}]`)
  const root = rootId(pdf)
  editObject(pdf, root, `/Pages ${idAt(objectOf(pdf, root), 'Pages')}`, `/Pages ${tree}`)
  addOutline(pdf, outline)
  return writePdf(pdf)
}

const addResource = (page: string, kind: string, entry: string) =>
  page.includes(`/${kind} <<`)
    ? page.replace(`/${kind} <<`, `/${kind} <<${entry}\n`)
    : page.replace('/Resources <<', `/Resources <</${kind} <<${entry}>>\n`)
