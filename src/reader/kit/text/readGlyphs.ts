import type { WrappedPdfiumModule } from '@embedpdf/pdfium'
import { type Glyph, middleOf, scriptOf, unnamedLetter } from './glyph'

// What PDFium reports here differs from build to build. After an upgrade, search real books of several makers again.

interface PageGlyph extends Glyph {
  /** The pointer of the text object that draws the glyph. */
  object: number
}

const lineFeed = 10
const carriageReturn = 13
const space = 32
/** PDFium's code for a hyphen at the end of a line. */
const lineEndHyphen = 2

/** Returns a page's letters in the order in which the engine holds them. `page` and `textPage` are pointers. */
export function readGlyphs(pdfium: WrappedPdfiumModule, page: number, textPage: number): Glyph[] {
  const glyphs = joinDrawings(pdfium, page, readLetters(pdfium, page, textPage))
  mendLamAlefInSpans(pdfium, page, glyphs)
  return glyphs
}

function readLetters(pdfium: WrappedPdfiumModule, page: number, textPage: number): PageGlyph[] {
  // PDFium writes its answers into this memory. The largest is a matrix of six floats.
  const answer = pdfium.pdfium.wasmExports.malloc(32)
  const float = (index: number): number => pdfium.pdfium.getValue(answer + 4 * index, 'float')
  const double = (index: number): number => pdfium.pdfium.getValue(answer + 8 * index, 'double')

  // In a PDF, y grows upwards, and a cropped page doesn't begin at zero.
  pdfium.FPDF_GetPageBoundingBox(page, answer)
  const pageLeft = float(0)
  const pageTop = float(1)

  const glyphs: PageGlyph[] = []
  const count = pdfium.FPDFText_CountChars(textPage)
  let line = 0
  for (let index = 0; index < count; index++) {
    const code = pdfium.FPDFText_GetUnicode(textPage, index)
    if (code === lineFeed) line++
    if (code === lineFeed || code === carriageReturn || pdfium.FPDFText_IsGenerated(textPage, index)) continue

    pdfium.FPDFText_GetLooseCharBox(textPage, index, answer)
    const box = {
      left: float(0) - pageLeft,
      top: pageTop - float(1),
      right: float(2) - pageLeft,
      bottom: pageTop - float(3),
    }
    // A space without height is one that the engine guessed, and in Persian text it guesses badly.
    if (code === space && box.top === box.bottom) continue

    pdfium.FPDFText_GetMatrix(textPage, index, answer)
    const isUpright = float(0) > 4 * Math.abs(float(1))
    const fontSize = pdfium.FPDFText_GetFontSize(textPage, index) * Math.hypot(float(2), float(3))

    pdfium.FPDFText_GetCharOrigin(textPage, index, answer, answer + 8)
    const glyph = {
      ...box,
      text: letterOf(code, () => pdfium.FPDFText_HasUnicodeMapError(textPage, index) !== 0),
      x: double(0) - pageLeft,
      y: pageTop - double(1),
      // Some fonts declare a size of 1 and scale their shapes instead.
      fontSize: fontSize > 2 ? fontSize : box.bottom - box.top,
      isUpright,
      line,
      object: pdfium.FPDFText_GetTextObject(textPage, index),
    }

    pdfium.FPDFText_GetCharBox(textPage, index, answer, answer + 8, answer + 16, answer + 24)
    const ink = {
      left: double(0) - pageLeft,
      right: double(1) - pageLeft,
      bottom: pageTop - double(2),
      top: pageTop - double(3),
    }
    glyphs.push({
      ...glyph,
      isStroke: isUpright && scriptOf(glyph) !== 'rtl' && isFlat(glyph, ink),
      isDrawing: ink.top === box.top && ink.bottom === box.bottom && hasActualText(pdfium, glyph.object),
    })
  }
  pdfium.pdfium.wasmExports.free(answer)
  return glyphs
}

/**
 * For a shape that the file doesn't name, PDFium gives its number in the font, which would read as some other letter.
 */
function letterOf(code: number, isUnmapped: () => boolean) {
  if (code === lineEndHyphen) return '-'
  const letter = String.fromCharCode(code)
  const isUnnamed = code > 0xffff || /[\p{Cc}\p{Co}\p{Cn}]/u.test(letter) || (code > 126 && isUnmapped())
  return isUnnamed ? unnamedLetter : letter
}

/** Dashes lie higher, an underscore lies lower, and a full stop has room on both sides. */
function isFlat({ left, right, y, fontSize }: Glyph, ink: Pick<Glyph, 'left' | 'right' | 'top' | 'bottom'>) {
  const margin = 0.02 * fontSize
  const fillsWidth = ink.left < left + margin && ink.right > right - margin
  const height = y - ink.top
  return fillsWidth && margin < height && height < 0.25 * fontSize && Math.abs(y - ink.bottom) < 0.1 * fontSize
}

/** Returns the innermost marked content that the object is part of, or 0. */
const spanOf = (pdfium: WrappedPdfiumModule, object: number) =>
  pdfium.FPDFPageObj_GetMark(object, pdfium.FPDFPageObj_CountMarks(object) - 1)

const hasActualText = (pdfium: WrappedPdfiumModule, object: number) =>
  pdfium.FPDFPageObjMark_GetParamValueType(spanOf(pdfium, object), 'ActualText') !== 0

/**
 * Some makers draw a letter as several shapes, such as its body and its dots, and name them together with one ActualText.
 * PDFium gives the letter the place of the first shape, which may be the dots, and at times reports it for each shape.
 * Here it gets the place of them all.
 */
function joinDrawings(pdfium: WrappedPdfiumModule, page: number, glyphs: PageGlyph[]): PageGlyph[] {
  const drawings = new Map<number, PageGlyph[]>()
  for (const glyph of glyphs) {
    if (!glyph.isDrawing) continue
    const sameObject = drawings.get(glyph.object)
    if (sameObject) sameObject.push(glyph)
    else drawings.set(glyph.object, [glyph])
  }
  if (drawings.size === 0) return glyphs

  const answer = pdfium.pdfium.wasmExports.malloc(24)
  const float = (index: number): number => pdfium.pdfium.getValue(answer + 4 * index, 'float')
  pdfium.FPDF_GetPageBoundingBox(page, answer)
  const pageLeft = float(0)
  const pageTop = float(1)

  const repeated = new Set<PageGlyph>()
  const lamAlefs: PageGlyph[][] = []
  const objectCount = pdfium.FPDFPage_CountObjects(page)
  let letter: PageGlyph[] = []
  let spanOfLetter = 0
  for (let index = 0; index < objectCount; index++) {
    const object = pdfium.FPDFPage_GetObject(page, index)
    const span = spanOf(pdfium, object)
    const reported = drawings.get(object) ?? []
    if (span !== spanOfLetter || letter.length === 0) {
      const letters = reported.map(({ text }) => text.replace(/\P{L}/gu, '')).join('')
      // A lam-alef is drawn as one letter, and reported as an alef and a lam.
      letter = /^(\p{L}|[اآأإ]ل)$/u.test(letters) ? reported : []
      if (letter.length > 0 && letters.length === 2) lamAlefs.push(letter)
      spanOfLetter = span
      // A letter and its vowel mark are reported with half of the box each.
      widen(letter, Math.min(...letter.map(({ left }) => left)), Math.max(...letter.map(({ right }) => right)))
      continue
    }
    for (const glyph of reported) repeated.add(glyph)
    pdfium.FPDFPageObj_GetBounds(object, answer, answer + 4, answer + 8, answer + 12)
    const left = float(0) - pageLeft
    const right = float(2) - pageLeft
    pdfium.FPDFPageObj_GetMatrix(object, answer)
    const origin = { x: float(4) - pageLeft, y: pageTop - float(5) }
    // The widest shape is the letter's body, which stands on the baseline.
    for (const glyph of letter) if (right - left > glyph.right - glyph.left) Object.assign(glyph, origin)
    widen(letter, left, right)
  }
  pdfium.pdfium.wasmExports.free(answer)
  for (const lamAlef of lamAlefs) {
    const middle = middleOf(lamAlef[0]!)
    // The lam is on the right. A vowel mark belongs to the alef.
    for (const glyph of lamAlef) glyph[glyph.text === 'ل' ? 'left' : 'right'] = middle
  }
  return glyphs.filter(glyph => !repeated.has(glyph))
}

function widen(letter: PageGlyph[], left: number, right: number) {
  for (const glyph of letter) {
    glyph.left = Math.min(glyph.left, left)
    glyph.right = Math.max(glyph.right, right)
  }
}

/**
 * Some makers name a run of shapes with one ActualText. In such a span, a lam-alef and an alef followed by a lam are
 * reported alike. The shapes tell them apart: a span that is drawn with fewer shapes than it has letters holds the
 * ligature. PDFium shows the shapes only after the span's marked content is removed, which changes nothing in the
 * picture.
 */
function mendLamAlefInSpans(pdfium: WrappedPdfiumModule, page: number, glyphs: PageGlyph[]) {
  const lettersInSpan = ({ object, x }: PageGlyph) =>
    glyphs.filter(other => other.object === object && other.x === x && /\p{L}/u.test(other.text)).length

  const doubtful = glyphs.flatMap((alef, index) => {
    const lam = glyphs[index + 1]
    const isPair = /[اآأإ]/.test(alef.text) && lam?.text === 'ل' && lam.x === alef.x && lam.right !== alef.right
    return isPair && lettersInSpan(alef) > 2 ? [{ alef, lam }] : []
  })
  if (doubtful.length === 0) return

  for (const { alef } of doubtful) removeMarkedContent(pdfium, alef.object)
  const bareTextPage = pdfium.FPDFText_LoadPage(page)
  const shapes = readLetters(pdfium, page, bareTextPage).filter(shape => shape.right > shape.left && shape.text !== ' ')
  pdfium.FPDFText_ClosePage(bareTextPage)

  for (const { alef, lam } of doubtful) {
    const places = new Set(shapes.filter(shape => shape.object === alef.object).map(shape => shape.x))
    if (places.size < lettersInSpan(alef)) [alef.text, lam.text] = [lam.text, alef.text]
  }
}

function removeMarkedContent(pdfium: WrappedPdfiumModule, object: number) {
  for (let index = pdfium.FPDFPageObj_CountMarks(object) - 1; index >= 0; index--) {
    pdfium.FPDFPageObj_RemoveMark(object, pdfium.FPDFPageObj_GetMark(object, index))
  }
}
