import { deflateSync, inflateSync } from 'node:zlib'
import { readPdf, writePdf } from './pdfObjects'

// Chromium draws Persian from left to right in glyphs of joined forms, and says in a span around each which letter it
// stands for. Few viewers read these spans, and some read them in the wrong order. So every glyph's letter goes where
// all viewers look for it, and the spans go.

/** Makes a printed book's text searchable: each line holds plain letters, as they are typed. */
export function mendTextLayer(pdf: Buffer): Buffer {
  const parts = readPdf(pdf)
  return writePdf({ ...parts, objects: parts.objects.map(mendObject) })
}

function mendObject(object: string): string {
  // Without this, some viewers read the words of a line from left to right.
  if (object.includes('/Type /Catalog')) {
    return object
      .replace(/\/ViewerPreferences <<[^>]*>>\n?/, '')
      .replace('/Type /Catalog', '/Type /Catalog\n/ViewerPreferences <</Direction /R2L /DisplayDocTitle true>>')
  }
  const parts = /^([\s\S]*?\/Length )\d+([\s\S]*?stream\r?\n)([\s\S]*)(\nendstream[\s\S]*)$/.exec(object)
  if (!parts?.[1]?.includes('/FlateDecode')) return object
  const [, head = '', open = '', packed = '', close = ''] = parts
  const content = inflateSync(Buffer.from(packed, 'latin1')).toString('latin1')
  const mended = /\bbegincmap\b/.test(content)
    ? mendLetters(content)
    : /\bBT\b/.test(content)
      ? dropSpans(content)
      : content
  if (mended === content) return object
  const stream = deflateSync(Buffer.from(mended, 'latin1'), { level: 9 }).toString('latin1')
  return `${head}${stream.length}${open}${stream}${close}`
}

const codeOf = (hex: string) => Number.parseInt(hex, 16)
const hexOf = (code: number) => code.toString(16).padStart(4, '0')

/** The font's table of letters: a joined form becomes its letter, two in one glyph stand as the eye meets them. */
function mendLetters(map: string): string {
  const lines: string[] = []
  const add = (glyph: number, text: number) => {
    const letters = [...String.fromCodePoint(text).normalize('NFKC').replace('\u06c0', '\u0647\u0654')].reverse()
    lines.push(`<${hexOf(glyph)}> <${letters.map(letter => hexOf(letter.codePointAt(0)!)).join('')}>`)
  }
  for (const [, kind, block = ''] of map.matchAll(/beginbf(char|range)\n([\s\S]*?)endbf/g)) {
    for (const line of block.trim().split('\n')) {
      const [first = 0, second = 0, third = 0] = [...line.matchAll(/<(\w+)>/g)].map(([, hex = '']) => codeOf(hex))
      if (kind === 'char') add(first, second)
      else for (let glyph = first; glyph <= second; glyph++) add(glyph, third + glyph - first)
    }
  }
  const blocks: string[] = []
  for (let at = 0; at < lines.length; at += 100) {
    const block = lines.slice(at, at + 100)
    blocks.push(`${block.length} beginbfchar\n${block.join('\n')}\nendbfchar\n`)
  }
  const [start, end] = [map.search(/\d+ beginbf/), map.indexOf('endcmap')]
  return map.slice(0, start) + blocks.join('') + map.slice(end)
}

/** A non-joiner is drawn as a space without width, so its span alone stays: else it would part the word. */
function dropSpans(content: string): string {
  const open: boolean[] = []
  return content.replace(
    /^(?:\/Span<<\/ActualText <(\w+)> >> BDC|\/\S+ .*BDC|\/\S+ BMC|EMC)\n/gm,
    (line, text?: string) => {
      if (line === 'EMC\n') return open.pop() ? line : ''
      const stays = text ? text.toUpperCase() === 'FEFF200C' : !line.startsWith('/ReversedChars')
      open.push(stays)
      return stays ? line : ''
    },
  )
}
