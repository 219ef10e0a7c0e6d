// Just enough of the PDF format to rework what Chromium prints: plain objects and one table of their offsets.

/** A file taken apart. Texts are Latin-1, so that each character is one byte. */
export interface PdfObjects {
  head: string
  /** The whole text of each object, from `1 0 obj` to `endobj`. Object 1 is at index 0. */
  objects: string[]
  trailer: string
}

export function readPdf(pdf: Uint8Array): PdfObjects {
  const source = Buffer.from(pdf).toString('latin1')
  const tableStart = Number(/startxref\s+(\d+)\s+%%EOF\s*$/.exec(source)?.[1])
  const trailerStart = source.indexOf('trailer', tableStart)
  const rows = source.slice(tableStart, trailerStart).matchAll(/(\d{10}) \d{5} n/g)
  const offsets = [...rows].map(([, offset]) => Number(offset))
  const borders = [...offsets, tableStart].sort((a, b) => a - b)
  return {
    head: source.slice(0, borders[0]),
    objects: offsets.map(offset => source.slice(offset, borders[borders.indexOf(offset) + 1])),
    trailer: source.slice(trailerStart, source.lastIndexOf('startxref')),
  }
}

export function writePdf({ head, objects, trailer }: PdfObjects): Buffer {
  let offset = head.length
  let table = `xref\n0 ${objects.length + 1}\n0000000000 65535 f \n`
  for (const object of objects) {
    table += `${String(offset).padStart(10, '0')} 00000 n \n`
    offset += object.length
  }
  const end = `${trailer.replace(/\/Size \d+/, `/Size ${objects.length + 1}`)}startxref\n${offset}\n%%EOF\n`
  return Buffer.from(head + objects.join('') + table + end, 'latin1')
}

/** Returns the id of the new object. */
export const addObject = ({ objects }: PdfObjects, body: string) =>
  objects.push(`${objects.length + 1} 0 obj\n${body}\nendobj\n`)

export const addStream = (pdf: PdfObjects, content: string, entries = '') =>
  addObject(pdf, `<<${entries}/Length ${content.length}>> stream\n${content}\nendstream`)

export const objectOf = ({ objects }: PdfObjects, id: number) => objects[id - 1] ?? ''

export function editObject(pdf: PdfObjects, id: number, from: string | RegExp, to: string) {
  pdf.objects[id - 1] = objectOf(pdf, id).replace(from, to)
}

/** The id that an entry such as `/Pages 12 0 R` points to. */
export const idAt = (text: string, key: string) => Number(new RegExp(`/${key} (\\d+) 0 R`).exec(text)?.[1])

export const rootId = (pdf: PdfObjects) => idAt(pdf.trailer, 'Root')

/** The ids of the pages in reading order. */
export function pageIds(pdf: PdfObjects, id = idAt(objectOf(pdf, rootId(pdf)), 'Pages')): number[] {
  const kids = /\/Kids \[([^\]]*)\]/.exec(objectOf(pdf, id))?.[1]
  return kids ? [...kids.matchAll(/(\d+) 0 R/g)].flatMap(([, kid]) => pageIds(pdf, Number(kid))) : [id]
}

/** Makes viewers show the page a quarter turn clockwise. Pages count from 1. */
export function rotatePage(pdf: PdfObjects, page: number) {
  editObject(pdf, pageIds(pdf)[page - 1] ?? 0, '/Type /Page', '/Type /Page\n/Rotate 90')
}

export interface Bookmark {
  title: string
  page: number
  children?: Bookmark[]
}

/** Gives the file the table of contents that viewers show beside it. */
export function addOutline(pdf: PdfObjects, bookmarks: Bookmark[]) {
  const pages = pageIds(pdf)
  const append = (id: number, entries: string) => editObject(pdf, id, /(?=>>\nendobj)/, ` ${entries}`)
  function addLevel(parent: number, level: Bookmark[]) {
    const ids = level.map(({ title, page }) => {
      const text = Buffer.from(`\uFEFF${title}`, 'utf16le').swap16().toString('hex')
      return addObject(pdf, `<</Title <${text}> /Parent ${parent} 0 R /Dest [${pages[page - 1]} 0 R /Fit]>>`)
    })
    for (const [index, id] of ids.entries()) {
      if (ids[index - 1]) append(id, `/Prev ${ids[index - 1]} 0 R`)
      if (ids[index + 1]) append(id, `/Next ${ids[index + 1]} 0 R`)
      addLevel(id, level[index]?.children ?? [])
    }
    // A negative count means that the entry is closed at first.
    const count = level === bookmarks ? ids.length : -ids.length
    if (ids.length) append(parent, `/First ${ids[0]} 0 R /Last ${ids.at(-1)} 0 R /Count ${count}`)
  }
  const outline = addObject(pdf, '<</Type /Outlines>>')
  addLevel(outline, bookmarks)
  editObject(pdf, rootId(pdf), '/Type /Catalog', `/Type /Catalog\n/Outlines ${outline} 0 R`)
}
