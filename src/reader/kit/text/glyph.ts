/** One letter, or one shape of several letters, in page units from the top left of the unturned page. */
export interface Glyph {
  text: string
  /** Where the glyph stands on its baseline. */
  x: number
  y: number
  left: number
  top: number
  right: number
  bottom: number
  fontSize: number
  /** False for turned or slanted text, whose order can't be told from its places. */
  isUpright: boolean
  /** The number of its line as the engine counts them. */
  line: number
  /** It lies flat on the baseline and fills its whole width, and the file doesn't name it as an Arabic letter. */
  isStroke?: boolean
  /** The file gives it as the text of a drawing, so that its box is only as wide as its ink. */
  isDrawing?: boolean
}

/** Stands for a letter that has no Unicode name in the file. */
export const unnamedLetter = '\ufffd'

export const nonJoiner = '\u200c'

type Script = 'digit' | 'latin' | 'rtl' | 'space' | 'other'

export function scriptOf({ text }: Glyph): Script {
  if (/\p{Nd}/u.test(text)) return 'digit'
  if (/[A-Za-z\u00c0-\u024f\u0370-\u052f]/.test(text)) return 'latin'
  if (/[\u0590-\u08ff\ufb1d-\ufefc]/.test(text)) return 'rtl'
  return text === ' ' ? 'space' : 'other'
}

export const countScript = (glyphs: Glyph[], script: Script) =>
  glyphs.filter(glyph => scriptOf(glyph) === script).length

/** A vowel sign or another mark that sits on a letter. */
export const isVowelMark = ({ text }: Glyph) => /^\p{M}+$/u.test(text)

/** Alef, dal, re, vav and their kin never join the letter that follows them. */
export const neverJoinsNext = (letter: string | undefined) => /[اآأإدذرزژوؤة]/.test(letter ?? '')

export const middleOf = ({ left, right }: Glyph) => (left + right) / 2
