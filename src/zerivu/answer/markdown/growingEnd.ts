import remend from 'remend'
import { isFenceLine } from '../../math/mathText'

// What is being typed at the end of a growing answer would flash as raw signs until its last letter is there. What can't be
// shown yet is held back, and what can is closed.

const closingSigns = new Map([
  ['$$', '$$'],
  ['$', '$'],
  ['\\[', '\\]'],
  ['\\(', '\\)'],
])

/** Persian words that aren't inside a \text group. */
const looseWords = (text: string) => text.replace(/\\text\{[^}]*/g, '').match(/[\u0621-\u064A\u066E-\u06D3]+/g) ?? []

/** Returns where a formula begins that has no end yet, or the length of the text. */
function endOfWholeFormulas(text: string) {
  let inFence = false
  let open: { at: number; closing: string } | null = null
  let lineStart = 0
  for (const line of text.split('\n')) {
    if (isFenceLine(line)) inFence = !inFence
    else if (!inFence) {
      // A formula between single signs ends with its line, whatever it was.
      if (open && (open.closing === '$' || open.closing === '\\)')) open = null
      for (const { 0: sign, index } of line.matchAll(/`[^`]*`|\$\$?|\\./g)) {
        const closing = closingSigns.get(sign)
        if (open) {
          if (sign === open.closing) open = null
        } else if (closing) open = { at: lineStart + index, closing }
      }
    }
    lineStart += line.length + 1
  }
  // A sign with a whole sentence behind it was a price.
  return open && looseWords(text.slice(open.at)).length < 4 ? open.at : text.length
}

/** Words in a formula, whose end may still be on its way. */
const formulaWords = String.raw`\\(?:text|mathrm)\{[^{}\n]*(?:\}|$)`

/**
 * What can belong to a formula without dollars, up to the end. Each letter fits in one way only, because a search that can
 * read words in two ways takes many seconds for a formula with many units.
 */
const lastRun = new RegExp(
  `(?:${formulaWords}|(?!${formulaWords})[^\\u0600-\\u065F\\u066E-\\u06EF\\u06FA-\\u06FF$\`|\\n])+$`,
)

/** LaTeX without dollars ends where the Persian goes on. */
function withoutOpenLatex(text: string) {
  const [run] = lastRun.exec(text) ?? []
  return run?.includes('\\') ? text.slice(0, -run.length) : text
}

const heldBack = [
  // The mark of a list item, a heading or a quotation.
  /(?<![^\n])\s*(?:[-*+•●▪◦>=]+|#{1,6}|[\d۰-۹٠-٩]{1,3}[.)．]?)[ \t]*$/,
  // A line break.
  /<(?:br?)?\s*\/?$/i,
  // Signs of emphasis with nothing behind them.
  /(?<!\S)(?:[*_~]+|=+|`+)$/,
]

/** Two lines make a table: its head, and the line under it. Until they are there, it isn't one. */
function withoutTableHead(text: string) {
  const [, rows] = /(?:^|\n)((?:[ \t]*\|[^\n]*(?:\n|$))+)$/.exec(text) ?? []
  return rows && rows.split('\n').length < 3 ? text.slice(0, -rows.length) : text
}

/** Takes what can't be shown yet off the end of a growing text. */
export function holdUnfinished(text: string) {
  const whole = text.slice(0, endOfWholeFormulas(text))
  const isInFence = whole.split('\n').filter(isFenceLine).length % 2 === 1
  if (isInFence) return whole.replace(/\n\s*`{1,2}$/, '')
  return heldBack
    .reduce((rest, pattern) => rest.replace(pattern, ''), withoutTableHead(withoutOpenLatex(whole)))
    .replace(/!?\[([^\]\n]*)\]\([^)\n]*$/, '$1')
}

/** Closes the emphasis that is open at the end of a growing text. */
export function closeEmphasis(text: string) {
  const closed = remend(text, { links: false, images: false, htmlTags: false, katex: false })
  return closed.split('==').length % 2 ? closed : `${closed}==`
}
