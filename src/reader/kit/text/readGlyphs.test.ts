/*
 * Checks the reading of glyphs against the real PDFium engine, with tiny PDFs that are written as
 * strings. Each test composes drawing commands, wraps them in a one-page file, and compares the
 * text that comes out of `readGlyphs` and `readingOrder` together. The engine is loaded once,
 * before the tests, and they share it.
 */
import { readFileSync } from 'node:fs'
import { createRequire } from 'node:module'
import { init } from '@embedpdf/pdfium'
import { expect, test } from 'vitest'
import { readGlyphs } from './readGlyphs'
import { readingOrder } from './readingOrder'

/** The shapes of the font below: their lowest and highest point, in thousandths of the font size, and their letter. */
const shapes = {
  A: [0, 700, 'ا'],
  B: [0, 400, 'س'],
  C: [0, 90],
  D: [220, 300],
  E: [-150, -80],
} as const

/** Draws some shapes, each of which is half as wide as the font is high. */
const show = (line: string, x = 20, y = 50, fontSize = 20) => `BT /F ${fontSize} Tf ${x} ${y} Td (${line}) Tj ET`

/** A page in a font that names only some of its shapes. */
function pdfOf(content: string) {
  const codes = Object.entries(shapes)
  // The length counts characters, which equals bytes only while the content is plain ASCII. Arabic
  // letters are therefore written as hex codes.
  const stream = (text: string) => `<< /Length ${text.length} >> stream\n${text}\nendstream`
  const names = codes.flatMap(([code, [, , letter]]) =>
    letter ? `<${code.charCodeAt(0).toString(16)}> <0${letter.charCodeAt(0).toString(16)}>` : [],
  )
  // An object's number is its place in this list plus one. The shapes start at 7, so an object
  // added before them shifts the references.
  const objects = [
    '<< /Type /Catalog /Pages 2 0 R >>',
    '<< /Type /Pages /Kids [3 0 R] /Count 1 >>',
    '<< /Type /Page /Parent 2 0 R /MediaBox [0 0 200 100] /Resources << /Font << /F 5 0 R >> >> /Contents 4 0 R >>',
    stream(content),
    `<< /Type /Font /Subtype /Type3 /FontBBox [0 -200 500 700] /FontMatrix [0.001 0 0 0.001 0 0] /FirstChar 65
      /LastChar 69 /Widths [500 500 500 500 500] /Encoding << /Differences [65 /A /B /C /D /E] >> /ToUnicode 6 0 R
      /CharProcs << ${codes.map(([code], index) => `/${code} ${7 + index} 0 R`).join(' ')} >> >>`,
    stream(`/CIDInit /ProcSet findresource begin begincmap 1 begincodespacerange <00> <ff> endcodespacerange
      ${names.length} beginbfchar ${names.join('\n')} endbfchar endcmap end`),
    ...codes.map(([, [low, high]]) => stream(`500 0 0 ${low} 500 ${high} d1 0 ${low} 500 ${high - low} re f`)),
  ]
  const body = objects.map((object, index) => `${index + 1} 0 obj ${object} endobj`).join('\n')
  return new TextEncoder().encode(`%PDF-1.4\n${body}\ntrailer << /Root 1 0 R >>`)
}

/**
 * A Node buffer may be a view into a larger pool, so it is copied to get an `ArrayBuffer` of just
 * these bytes.
 */
const wasm = readFileSync(createRequire(import.meta.url).resolve('@embedpdf/pdfium/pdfium.wasm'))
const pdfium = await init({ wasmBinary: new Uint8Array(wasm).buffer })
pdfium.PDFiumExt_Init()

function read(content: string) {
  const file = pdfOf(content)
  const memory = pdfium.pdfium.wasmExports.malloc(file.length)
  // PDFium reads from this memory as long as the document is open.
  for (const [index, byte] of file.entries()) pdfium.pdfium.setValue(memory + index, byte, 'i8')
  const page = pdfium.FPDF_LoadPage(pdfium.FPDF_LoadMemDocument(memory, file.length, ''), 0)
  return readingOrder(readGlyphs(pdfium, page, pdfium.FPDFText_LoadPage(page))).text.trim()
}

// Lines are drawn from left to right but read from the right, so B comes before A. At size 20, C
// rises 1.8 units from the baseline and counts as a stroke, while D begins 4.4 above it and E lies
// below.
test.each([
  ['strokes that stretch a word are no text', 'ACCB', 'سا'],
  ['a dash stays', 'ADB', 'سDا'],
  ['a low line stays', 'AEB', 'سEا'],
  ['a stroke beside a word stays', 'CAB', 'ساC'],
])('of the shapes without a name, %s', (_, line, text) => {
  expect(read(show(line))).toBe(text)
})

test.each([
  ['a letter', '0634', 'اشا'],
  ['a lam-alef', '06440627', 'الاا'],
])('%s that is drawn as its mark and its body stays in its word', (_, name, text) => {
  // The mark comes first, at 34 to 36, and the body fills 30 to 40, exactly between the two alefs.
  const mark = show('B', 34, 60, 4)
  const letter = `/Span << /ActualText <FEFF${name}> >> BDC ${mark} ${show('B', 30)} EMC`
  expect(read(`${show('A')} ${letter} ${show('A', 40)}`)).toBe(text)
})

test('a drawn letter stays before the next one, also if its mark reaches above that', () => {
  // The body moves the letter's origin from 28 to 31, right of the alef's 30. The middle of the
  // joined box, 34.5, is still left of the alef's 35.
  const letter = `/Span << /ActualText <FEFF06A9> >> BDC ${show('B', 28, 60, 4)} ${show('B', 31)} EMC`
  expect(read(`${letter} ${show('A', 30)}`)).toBe('کا')
})
