import { type Glyph, isVowelMark, middleOf, neverJoinsNext, nonJoiner, scriptOf } from './glyph'

// The distances in this file are shares of the font size.

/** Raised footnote numbers and lowered indices lie within this distance of their line's baseline. */
const baselineTolerance = 0.7
/** Vowel marks may be stacked above or below their letter. */
const vowelMarkTolerance = 1
/** A wider gap between two letters is a space, even if the file stores none. */
const spaceGap = 0.12
/** The same beside a drawn letter, whose box leaves out the room around its ink. */
const spaceGapOfDrawings = 0.15
/** A stored space that is narrower than this was typed in place of a non-joiner. */
const nonJoinerGap = 0.05
/** A stroke that stretches a word may end this far from the next letter. */
const strokeGap = 0.2

/** Splits a page into lines. They stay in the file's order, which keeps the columns of a page apart. */
export function splitIntoLines(glyphs: Glyph[]): Glyph[][] {
  const lines: Glyph[][] = []
  // The largest glyph of a line gives its baseline.
  let largest: Glyph | undefined
  for (const glyph of glyphs) {
    if (largest && isOnLineOf(largest, glyph)) {
      lines.at(-1)!.push(glyph)
      if (glyph.fontSize > largest.fontSize && !isVowelMark(glyph)) largest = glyph
    } else {
      lines.push([glyph])
      largest = glyph
    }
  }
  return lines.filter(line => line.some(glyph => glyph.text !== ' '))
}

function isOnLineOf(base: Glyph, glyph: Glyph) {
  if (!base.isUpright || !glyph.isUpright) return glyph.line === base.line
  const tolerance = isVowelMark(glyph) ? vowelMarkTolerance : baselineTolerance
  return Math.abs(glyph.y - base.y) < tolerance * Math.max(glyph.fontSize, base.fontSize)
}

/** Returns a line as the eye meets it from left to right, with one separator in each gap between words. */
export function arrangeLeftToRight(line: Glyph[]): Glyph[] {
  const separators = line.filter(({ text, isStroke }) => !isStroke && (text === ' ' || text === nonJoiner))
  const visible = line.filter(glyph => glyph.isStroke || !(isVowelMark(glyph) || /^[ \u200b-\u200f]$/.test(glyph.text)))
  const row: Glyph[] = []
  for (const glyph of withoutStretching(visible.sort((a, b) => a.x - b.x))) {
    const last = row.at(-1)
    if (last && isDrawnTwice(last, glyph)) continue
    const separator = last && separatorBetween(last, glyph, separators)
    if (separator) row.push({ ...glyph, text: separator, left: Math.min(last.right, glyph.left), right: glyph.left })
    row.push(glyph)
  }
  attachVowelMarks(row, line.filter(isVowelMark))
  return row
}

/**
 * A word processor justifies a Persian line by drawing strokes between joined letters. They stand for no text, so the
 * file gives them no name, and the engine reports any sign in their place, even a space or a Latin letter. A stroke
 * stays in the row without its text, because its word would fall apart at the gap.
 */
const withoutStretching = (row: Glyph[]) =>
  row.map((glyph, index) =>
    glyph.isStroke && reachesLetter(row, index, -1) && reachesLetter(row, index, 1) ? { ...glyph, text: '' } : glyph,
  )

/** Tells whether a stroke, or the last of several that follow each other, touches a Persian letter on this side. */
function reachesLetter(row: Glyph[], index: number, side: -1 | 1) {
  let next = index + side
  while (row[next]?.isStroke) next += side
  const letter = row[next]
  const stroke = row[next - side]!
  if (!letter || scriptOf(letter) !== 'rtl') return false
  const gap = side === 1 ? letter.left - stroke.right : stroke.left - letter.right
  return gap < strokeGap * stroke.fontSize
}

/** Some makers imitate bold type by drawing each letter a second time, slightly shifted. */
const isDrawnTwice = (first: Glyph, second: Glyph) =>
  first.text === second.text && second.x - first.x < (first.right - first.left) / 4

function separatorBetween(left: Glyph, right: Glyph, separators: Glyph[]) {
  // A stroke that stretches a word may not quite reach the next letter.
  if (left.text === '' || right.text === '') return ''
  const gap = (right.left - left.right) / Math.max(left.fontSize, right.fontSize)
  const stored = separators.find(glyph => middleOf(left) < middleOf(glyph) && middleOf(glyph) <= middleOf(right))?.text
  // The right letter is read first. A non-joiner makes sense only after a letter that would otherwise join.
  const wouldJoin = scriptOf(left) === 'rtl' && scriptOf(right) === 'rtl' && !neverJoinsNext(right.text.at(-1))
  if (stored === ' ' && gap < nonJoinerGap && wouldJoin) return nonJoiner
  return stored ?? (gap > (left.isDrawing || right.isDrawing ? spaceGapOfDrawings : spaceGap) ? ' ' : '')
}

/** A file may store a vowel mark anywhere in its line, so each goes to the letter that it is drawn nearest to. */
function attachVowelMarks(row: Glyph[], marks: Glyph[]) {
  const letters = marks.length > 0 ? row.filter(glyph => /\p{L}/u.test(glyph.text)) : []
  if (letters.length === 0) return
  for (const mark of marks) {
    const distance = (letter: Glyph) => Math.abs(middleOf(letter) - (mark.x + mark.right) / 2)
    const nearest = letters.reduce((best, letter) => (distance(letter) < distance(best) ? letter : best))
    nearest.text += mark.text
  }
}

/** Reads a row from the right. Numbers and Latin phrases inside it keep running from left to right. */
export function readRightToLeft(row: Glyph[]): Glyph[] {
  const read: Glyph[] = []
  for (let end = row.length - 1; end >= 0; ) {
    const start = startOfLeftToRightRun(row, end)
    read.push(...row.slice(start, end + 1))
    end = start - 1
  }
  return read
}

/** Returns where the number or Latin phrase that ends at `end` begins. For any other glyph, that is `end` itself. */
function startOfLeftToRightRun(row: Glyph[], end: number) {
  const script = (index: number) => row[index] && scriptOf(row[index])
  const isInsideNumber = (index: number) =>
    script(index) === 'digit' || (script(index - 1) === 'digit' && /[.,:/٫٬]/.test(row[index]!.text))

  let start = end
  if (script(end) === 'digit') while (isInsideNumber(start - 1)) start--
  const isLatin = script(end) === 'latin' || (script(end) === 'digit' && endsFormula(row, end))
  if (!isLatin) return start
  // A number that is set off by a space on the phrase's left belongs to the Persian sentence around it.
  for (let index = start - 1; index >= 0 && script(index) !== 'rtl'; index--) {
    if (script(index) === 'latin' || (script(index) === 'digit' && script(index + 1) !== 'space')) start = index
  }
  return start
}

/** Tells whether the digit at `end` closes something like "U0 = 6", which is read from the left as a whole. */
function endsFormula(row: Glyph[], end: number) {
  const before = row.slice(Math.max(0, end - 20), end + 1).map(glyph => glyph.text)
  return /[A-Za-z][ \d.=<>≤≥+−×]*$/.test(before.join(''))
}
