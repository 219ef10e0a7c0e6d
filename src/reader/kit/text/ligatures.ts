import { type Glyph, isVowelMark, neverJoinsNext, scriptOf } from './glyph'

// A ligature such as lam-alef is one shape that stands for several letters, which the engine reports at one place. Some
// PDF makers store these letters in reading order and others backwards, and the file doesn't say which.

interface Shape extends Glyph {
  /** Set for a ligature. A page can hold ligatures of both kinds, stored in different orders. */
  lettersShareBox?: boolean
}

/** Joins the letters that share a place into one glyph, with its letters in reading order. */
export function joinLigatures(glyphs: Glyph[]): Glyph[] {
  const shapes: Shape[] = []
  for (const glyph of glyphs) {
    const last = shapes.at(-1)
    if (last && continuesShape(last, glyph)) {
      last.text += glyph.text
      last.lettersShareBox = last.right === glyph.right
      last.left = Math.min(last.left, glyph.left)
      last.right = Math.max(last.right, glyph.right)
    } else {
      shapes.push({ ...glyph, left: glyph.isUpright ? Math.min(glyph.left, glyph.x) : glyph.left })
    }
  }
  const ligatures = shapes.filter(shape => scriptOf(shape) === 'rtl' && /\p{L}.*\p{L}/u.test(shape.text))
  turnBackwardLigatures(ligatures.filter(shape => shape.lettersShareBox === true))
  turnBackwardLigatures(ligatures.filter(shape => shape.lettersShareBox === false))
  return shapes
}

const isWordPart = ({ text }: Glyph) => /[\p{L}\p{M}\u200c]/u.test(text)

const continuesShape = (shape: Glyph, glyph: Glyph) =>
  shape.x === glyph.x && shape.y === glyph.y && isWordPart(shape) && !isVowelMark(shape) && isWordPart(glyph)

/** The ligatures whose order is evident vote, and the doubtful ones follow the majority. */
function turnBackwardLigatures(ligatures: Glyph[]) {
  const isPageBackwards = ligatures.reduce((votes, ligature) => votes + forwardVote(ligature), 0) <= 0
  for (const ligature of ligatures) {
    // Alef doesn't join a following lam, so in one shape the two are always a lam-alef stored backwards.
    const isBackwards = /^[اآأإ]ل$/.test(ligature.text) || (isPageBackwards && forwardVote(ligature) <= 0)
    if (isBackwards) ligature.text = [...ligature.text].reverse().join('')
  }
}

/** Returns 1 for reading order, -1 for backwards and 0 if in doubt. A letter that never joins can only end a shape. */
function forwardVote({ text }: Glyph) {
  if (text === 'الله') return 1
  if (text === 'هللا') return -1
  return Number(neverJoinsNext(text.at(-1))) - Number(neverJoinsNext(text[0]))
}
