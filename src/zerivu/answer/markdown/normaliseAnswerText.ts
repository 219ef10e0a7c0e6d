import { foldDigits } from '@/core/format/foldDigits'
import { isDisplaySized, repairSlashDecimals, wrapBareLatex } from '../../math/latexRepairs'
import { bracketsToDollars, isFenceLine, outsideCode } from '../../math/mathText'
import { emojiSource } from './emoji'

// The tutor writes for people, not for a Markdown parser: it numbers lists in Persian digits, draws its own bullets, and
// leaves the dollars around a formula out. These repairs give the parser what it knows.

const bulletGlyph = /^( {0,3})[•●▪◦]\s*/
const listItem = /^ {0,3}(?:[-*+]|[\d۰-۹٠-٩]{1,3}[.)．])\s/
const numberedItem = /^( {0,3})([\d۰-۹٠-٩]{1,3})[.)．]\s+/

const emojiBeforeStop = new RegExp(`[ \\t]*(${emojiSource})[ \\t]*([.!?؟،؛])`, 'gu')
const spaceBeforeEmoji = new RegExp(`(\\S)[ \\t]+(?=${emojiSource})`, 'gu')

export function normaliseAnswerText(text: string) {
  const hasPersianList = /[۰-۹٠-٩][.)．]/.test(text)
  const hasMath = /[$\\]/.test(text)
  const result: string[] = []
  let inFence = false
  let inDisplay = false

  for (const line of text.split('\n')) {
    if (isFenceLine(line)) inFence = !inFence
    if (inFence || isFenceLine(line)) {
      result.push(line)
    } else if (/^\s*(?:\$\$|\\[[\]])\s*$/.test(line)) {
      inDisplay = !inDisplay
      result.push(line)
    } else if (inDisplay) {
      result.push(repairSlashDecimals(line))
    } else {
      const item = repairListItem(line, hasPersianList)
      // A list that begins right under a paragraph would be read as a part of it.
      if (item !== line && !canPrecedeItem(result.at(-1) ?? '', item)) result.push('')
      const spaced = spaceEmoji(item)
      result.push(hasMath ? repairLineMath(spaced) : spaced)
    }
  }
  return result.join('\n')
}

function repairListItem(line: string, hasPersianList: boolean) {
  if (bulletGlyph.test(line)) return line.replace(bulletGlyph, '$1- ')
  if (!hasPersianList) return line
  return line.replace(numberedItem, (_, indent: string, number: string) => `${indent}${foldDigits(number)}. `)
}

const canPrecedeItem = (line: string, item: string) =>
  !line.trim() || listItem.test(line) || (numberedItem.test(item) && /^\s{2}/.test(line))

/** An emoji follows the stop of its sentence, and never begins a line alone. */
const spaceEmoji = (line: string) => line.replace(emojiBeforeStop, '$2 $1').replace(spaceBeforeEmoji, '$1\u00a0')

function repairLineMath(line: string) {
  // The mark of a list item, a heading or a quotation is not a part of the formula behind it.
  const [mark] = /^\s*(?:(?:[-*+]|\d+[.)]|>|#{1,6})\s+)*/.exec(line)!
  const isTableRow = line.trimStart().startsWith('|')
  return mark + outsideCode(line.slice(mark.length), piece => repairPieceMath(bracketsToDollars(piece), isTableRow))
}

function repairPieceMath(piece: string, isTableRow: boolean) {
  const pieces = piece.split(/(\$\$[^$]+\$\$|\$[^$\n]+\$)/)
  return pieces
    .map((part, index) => (index % 2 || isTableRow ? part : wrapBareLatex(part)))
    .join('')
    .replace(/\$\$[^$]+\$\$/g, repairSlashDecimals)
    .replace(/(?<![$\\])\$(?!\$)([^$\n]+?)\$(?!\$)/g, (_, tex: string) => {
      const repaired = repairSlashDecimals(tex)
      // A formula on lines of its own would end the table.
      return isDisplaySized(repaired) && !isTableRow ? `$$${repaired}$$` : `$${repaired}$`
    })
}
