import { countScript, type Glyph } from './glyph'
import { joinLigatures } from './ligatures'
import { arrangeLeftToRight, readRightToLeft, splitIntoLines } from './textLines'

// A PDF stores Persian letters in whatever order its maker drew them, and the engine's guess at the reading order is
// often wrong. So the order is worked out here from where the letters stand on the page.

export interface PageText {
  /** Every line ends with a line feed. */
  text: string
  /** Left, top, right and bottom for each UTF-16 unit of the text. */
  boxes: Float32Array
}

/** How far Persian letters hang below their baseline, as a share of the font size. */
const descent = 0.45

export function readingOrder(glyphs: Glyph[]): PageText {
  const rtlCount = countScript(glyphs, 'rtl')
  // A page of a science book is Persian even if its formulas hold more Latin letters than its prose has Persian ones.
  const isPersianPage = 3 * rtlCount > countScript(glyphs, 'latin')
  let text = ''
  const boxes: number[] = []
  for (const line of splitIntoLines(joinLigatures(glyphs))) {
    for (const glyph of readLine(line, isPersianPage)) {
      text += glyph.text
      for (let unit = 0; unit < glyph.text.length; unit++) boxes.push(...boxOf(glyph))
    }
    text += '\n'
    boxes.push(0, 0, 0, 0)
  }
  return { text: rtlCount > 0 ? mendBrackets(text) : text, boxes: new Float32Array(boxes) }
}

function readLine(line: Glyph[], isPersianPage: boolean) {
  if (!line[0]!.isUpright) return line
  const rtl = countScript(line, 'rtl')
  const latin = countScript(line, 'latin')
  const runsRightToLeft = isPersianPage ? rtl > 0 || latin === 0 : rtl > latin
  const row = arrangeLeftToRight(line)
  return runsRightToLeft ? readRightToLeft(row) : row
}

/** Fonts declare very different heights. A height from the font size gives a highlight the same look in every book. */
function boxOf({ left, top, right, bottom, y, fontSize, isUpright }: Glyph) {
  return isUpright ? [left, y - fontSize, right, y + descent * fontSize] : [left, top, right, bottom]
}

const bracketPairs = ['()', '[]', '{}', '«»']

/**
 * Makers and the engine mirror the brackets of right-to-left text as they please, so a stored bracket says nothing
 * about its side. One that opens has a space before it and none after. Where the spaces don't tell, it closes a bracket
 * that is still open, or else opens one.
 */
function mendBrackets(text: string) {
  const depths = new Map<string, number>()
  return text.replace(/[()[\]{}«»]/g, (bracket, index: number) => {
    const pair = bracketPairs.find(pair => pair.includes(bracket))!
    const depth = depths.get(pair) ?? 0
    const hasGapBefore = /\s/.test(text[index - 1] ?? ' ')
    const hasGapAfter = /[\s.,:،؛]/.test(text[index + 1] ?? ' ')
    const opens = hasGapBefore === hasGapAfter ? depth === 0 : hasGapBefore
    depths.set(pair, Math.max(0, depth + (opens ? 1 : -1)))
    return pair[opens ? 0 : 1]!
  })
}
