import { foldDigits } from '@/core/format/foldDigits'
import { nonJoiner, unnamedLetter } from './glyph'

// A student types a word in one way, and the book may hold it in many: with the Arabic yeh or kaf, as presentation
// forms, with vowel marks or stretched, and with a space, a non-joiner or nothing between its parts. Both sides are
// therefore folded to bare letters and digits before they are compared.

export interface FoldedText {
  letters: string
  /** For each of the letters, its index in the original text. */
  origins: number[]
  /** The indices in `letters` at which a word begins or the last one ends. */
  wordBreaks: Set<number>
}

const tatweel = '\u0640'

/** The Arabic, Kurdish and Urdu forms of yeh, kaf and heh, each with the Persian letter that it counts as. */
const persianLetters: Record<string, string> = {
  '\u064a': 'ی',
  '\u0649': 'ی',
  '\u0643': 'ک',
  '\u0629': 'ه',
  '\u06d5': 'ه',
  '\u06be': 'ه',
  '\u06c1': 'ه',
}

export function foldText(text: string): FoldedText {
  let letters = ''
  const origins: number[] = []
  const wordBreaks = new Set([0])
  for (let index = 0; index < text.length; index++) {
    // Decomposing turns a presentation form into plain letters, and parts a hamza or madda from its carrier.
    for (const part of text[index]!.normalize('NFKD').toLowerCase()) {
      if (part === tatweel || /[\p{M}\u200c-\u200f]/u.test(part)) continue
      if (part === unnamedLetter || /[\p{L}\p{N}]/u.test(part)) {
        letters += persianLetters[part] ?? foldDigits(part)
        origins.push(index)
      } else {
        wordBreaks.add(letters.length)
      }
    }
  }
  return { letters, origins, wordBreaks: wordBreaks.add(letters.length) }
}

/** The indices of a hit's first and last unit in the original text. */
export type TextRange = [first: number, last: number]

export function findInText(page: FoldedText, query: string): TextRange[] {
  // Where the student typed a non-joiner, the book may well have a space.
  const wanted = foldText(query.replaceAll(nonJoiner, ' '))
  const { length } = wanted.letters
  if (length === 0) return []
  // Only letters and digits are left, so nothing in the query has a meaning in a pattern.
  const pattern = new RegExp([...wanted.letters].map(letter => `[${letter}${unnamedLetter}]`).join(''), 'g')
  const hits: TextRange[] = []
  for (let match = pattern.exec(page.letters); match; match = pattern.exec(page.letters)) {
    const start = match.index
    if (isMostlyNamed(match[0]) && respectsWords(page, wanted, start)) {
      hits.push([page.origins[start]!, page.origins[start + length - 1]!])
    } else {
      pattern.lastIndex = start + 1
    }
  }
  return hits
}

/** An unnamed letter matches any letter, but a hit may be guessed only up to a third. */
const isMostlyNamed = (letters: string) => 3 * (letters.split(unnamedLetter).length - 1) <= letters.length

/**
 * A hit may span a break that the query doesn't have only if it is made of whole words. Otherwise the end of one word
 * and the start of the next would be found as a third.
 */
function respectsWords(page: FoldedText, wanted: FoldedText, start: number) {
  const spansOtherBreak = wanted.origins.some((_, at) => page.wordBreaks.has(start + at) && !wanted.wordBreaks.has(at))
  return !spansOtherBreak || (page.wordBreaks.has(start) && page.wordBreaks.has(start + wanted.letters.length))
}
