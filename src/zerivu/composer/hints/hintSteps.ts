import type { TypingHint } from '../composerTexts'

/** Returns the longest variant of each hint that fits. A hint without one is left out. */
export const fitHints = (hints: readonly TypingHint[], room: number, measure: (text: string) => number) =>
  hints.flatMap(variants => variants.find(text => measure(text) <= room) ?? [])

/** Marks that belong to the letter before them: joiners, an emoji's selector and vowel signs. */
const isAttached = (character: string) => /\u200c|\u200d|\ufe0f|\u0670|[\u064b-\u065f]/.test(character)

/** Splits a text into what a reader sees as single letters. */
export function splitGraphemes(text: string): string[] {
  if (typeof Intl.Segmenter === 'function') {
    return Array.from(new Intl.Segmenter('fa').segment(text), ({ segment }) => segment)
  }
  const letters: string[] = []
  for (const character of text) {
    if (letters.length && isAttached(character)) letters[letters.length - 1] += character
    else letters.push(character)
  }
  return letters
}

/** How long the typist waits before the next letter. */
export function typingPauseMs(letterBefore: string | undefined) {
  if (letterBefore && '،؛؟!?.…:'.includes(letterBefore)) return 200
  return letterBefore === ' ' ? 70 : 44
}
