import { PdfiumNative } from '@embedpdf/engines/pdfium'
import {
  type BatchProgress,
  boundingRect,
  type PageTextSlice,
  type PdfAnnotationObject,
  type PdfDocumentObject,
  PdfErrorCode,
  type PdfErrorReason,
  type PdfOpenDocumentBufferOptions,
  type PdfPageGeometry,
  type PdfPageObject,
  type PdfRun,
  PdfTaskHelper,
  type Rect,
  type SearchResult,
  Task,
} from '@embedpdf/models'
import type { WrappedPdfiumModule } from '@embedpdf/pdfium'
import { type FoldedText, findInText, foldText, type TextRange } from '../text/findInText'
import { readGlyphs } from '../text/readGlyphs'
import { type PageText, readingOrder } from '../text/readingOrder'
import { blobReader } from './blobReader'

type SearchableText = PageText & { folded: FoldedText }

/** The private members of the package's engine that we rely on. */
interface EngineInternals {
  pdfiumModule: WrappedPdfiumModule
  cache: {
    getContext(documentId: string): {
      borrowPage<Result>(index: number, use: (page: { pagePtr: number; getTextPage(): number }) => Result): Result
    }
  }
}

/**
 * The package's engine with our reading of a page's text in place of PDFium's. Selection, copying, quotes and search
 * all count characters in this one text, so they agree with each other.
 */
export class PersianPdfium extends PdfiumNative {
  #texts = new Map<string, SearchableText[]>()
  #releaseFiles = new Map<string, () => void>()

  /**
   * Opens a file that stays where the browser keeps it, of which PDFium reads only the parts it needs. A whole copy in
   * PDFium's memory would never be given back to the phone, since that memory can't shrink.
   */
  openDocumentBlob(id: string, file: Blob, options?: PdfOpenDocumentBufferOptions) {
    const { pdfiumModule } = this as unknown as EngineInternals
    const { access, release } = createFileAccess(pdfiumModule, file)
    // The package opens only from memory. Its loading call is swapped for a moment, so that it does all the rest.
    const { FPDF_LoadMemDocument, FPDF_LoadCustomDocument } = pdfiumModule
    Object.assign(pdfiumModule, {
      FPDF_LoadMemDocument: () => FPDF_LoadCustomDocument(access, options?.password ?? ''),
    })
    try {
      const task = this.openDocumentBuffer({ id, content: new ArrayBuffer(1) }, options)
      task.wait(() => this.#releaseFiles.set(id, release), release)
      return task
    } finally {
      Object.assign(pdfiumModule, { FPDF_LoadMemDocument })
    }
  }

  #textOf(document: PdfDocumentObject, pageIndex: number): SearchableText {
    const { cache, pdfiumModule } = this as unknown as EngineInternals
    const pages = this.#texts.get(document.id) ?? []
    this.#texts.set(document.id, pages)
    pages[pageIndex] ??= cache.getContext(document.id).borrowPage(pageIndex, page => {
      const read = readingOrder(readGlyphs(pdfiumModule, page.pagePtr, page.getTextPage()))
      return { ...read, folded: foldText(read.text) }
    })
    return pages[pageIndex]
  }

  override getPageGeometry(document: PdfDocumentObject, page: PdfPageObject) {
    return PdfTaskHelper.resolve<PdfPageGeometry>({ runs: runsOf(this.#textOf(document, page.index)) })
  }

  override getTextSlices(document: PdfDocumentObject, slices: PageTextSlice[]) {
    return PdfTaskHelper.resolve(
      slices.map(({ pageIndex, charIndex, charCount }) =>
        this.#textOf(document, pageIndex).text.slice(charIndex, charIndex + charCount),
      ),
    )
  }

  override searchBatch(document: PdfDocumentObject, pages: PdfPageObject[], query: string) {
    return forEachPage(pages, pageIndex => {
      const page = this.#textOf(document, pageIndex)
      return findInText(page.folded, query).map(range => toSearchResult(page, pageIndex, range))
    })
  }

  /**
   * The file's own annotations would be taken for the student's marks. They are drawn into the page's picture instead.
   */
  override getAnnotationsBatch(_document: PdfDocumentObject, pages: PdfPageObject[]) {
    return forEachPage<PdfAnnotationObject>(pages, () => [])
  }

  /** The viewer asks for pictures of the file's annotations on every page and at every zoom, and would use none. */
  override renderPageAnnotationsRaw() {
    return PdfTaskHelper.resolve({})
  }

  override closeDocument(document: PdfDocumentObject) {
    this.#texts.delete(document.id)
    const task = super.closeDocument(document)
    this.#releaseFiles.get(document.id)?.()
    this.#releaseFiles.delete(document.id)
    return task
  }
}

/** Builds PDFium's `FPDF_FILEACCESS`: the file's length, a callback that reads a part, and an unused argument for it. */
function createFileAccess({ pdfium }: WrappedPdfiumModule, file: Blob) {
  const read = blobReader(file)
  const getBlock = pdfium.addFunction((_: number, position: number, target: number, length: number) => {
    try {
      read(position, (pdfium as unknown as { HEAPU8: Uint8Array }).HEAPU8.subarray(target, target + length))
      return 1
    } catch (error) {
      // PDFium would draw what it can't read as an empty page. An uncaught error makes the reader show its failure.
      reportError(error)
      return 0
    }
  }, 'iiiii')
  const access = pdfium.wasmExports.malloc(12)
  for (const [index, field] of [file.size, getBlock, 0].entries()) pdfium.setValue(access + 4 * index, field, 'i32')
  return {
    access,
    release() {
      pdfium.wasmExports.free(access)
      pdfium.removeFunction(getBlock)
    },
  }
}

/** A batch that is done sooner is part of a search that ends before a progress report would be of use. */
const slowBatchMs = 20

/** Runs a job over some pages. Each progress report makes the screen render, so there is at most one for them all. */
function forEachPage<Item>(pages: PdfPageObject[], work: (pageIndex: number) => Item[]) {
  const task = new Task<Record<number, Item[]>, PdfErrorReason, BatchProgress<Item[]>>()
  // The work is put off, because the caller can subscribe to the progress only once it has the task.
  queueMicrotask(() => {
    try {
      const startedAt = performance.now()
      const results = Object.fromEntries(pages.map(({ index }) => [index, work(index)]))
      if (performance.now() - startedAt > slowBatchMs) {
        const total = pages.length
        task.progress({
          pageIndex: pages.at(-1)!.index,
          result: Object.values(results).flat(),
          completed: total,
          total,
        })
      }
      task.resolve(results)
    } catch (error) {
      if (error instanceof WebAssembly.RuntimeError) throw error
      task.reject({ code: PdfErrorCode.Unknown, message: String(error) })
    }
  })
  return task
}

function boxAt({ boxes }: PageText, index: number): Rect {
  const [left = 0, top = 0, right = 0, bottom = 0] = boxes.subarray(4 * index, 4 * index + 4)
  return { origin: { x: left, y: top }, size: { width: right - left, height: bottom - top } }
}

/** Cuts a range of the text at its line ends. */
function linesIn(page: PageText, [first, last]: TextRange) {
  return [...page.text.slice(first, last + 1).matchAll(/[^\n]+/g)].map(line => {
    const start = first + line.index
    const boxes = Array.from({ length: line[0].length }, (_, offset) => boxAt(page, start + offset))
    return { start, boxes, rect: boundingRect(boxes)! }
  })
}

const glyphFlags = { letter: 0, space: 1, lineEnd: 2 }
const nowhere = { x: 0, y: 0, width: 0, height: 0 }
const flatten = ({ origin, size }: Rect) => ({ ...origin, ...size })

function runsOf(page: PageText): PdfRun[] {
  const runs = linesIn(page, [0, page.text.length - 1]).map(({ start, boxes, rect }) => ({
    charStart: start,
    rect: flatten(rect),
    glyphs: [
      ...boxes.map((box, offset) => ({
        ...flatten(box),
        flags: page.text[start + offset] === ' ' ? glyphFlags.space : glyphFlags.letter,
      })),
      { ...nowhere, flags: glyphFlags.lineEnd },
    ],
  }))
  // A selection that crosses a page without any run throws.
  return runs.length > 0 ? runs : [{ charStart: 0, rect: nowhere, glyphs: [] }]
}

const contextLength = 40

function toSearchResult(page: PageText, pageIndex: number, [first, last]: TextRange): SearchResult {
  const slice = (from: number, to: number) => page.text.slice(Math.max(0, from), to).replaceAll('\n', ' ')
  const end = last + 1
  const truncatedLeft = first > contextLength
  const truncatedRight = end + contextLength < page.text.length
  const before = slice(first - contextLength, first)
  const after = slice(end, end + contextLength)
  return {
    pageIndex,
    charIndex: first,
    charCount: end - first,
    rects: linesIn(page, [first, last]).map(line => line.rect),
    context: {
      // Half a Persian word reads as another word, so a cut context loses its broken one.
      before: truncatedLeft ? before.replace(/^\S*\s/, '') : before,
      match: slice(first, end),
      after: truncatedRight ? after.replace(/\s\S*$/, '') : after,
      truncatedLeft,
      truncatedRight,
    },
  }
}
