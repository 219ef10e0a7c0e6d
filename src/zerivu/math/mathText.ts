import { foldDigits } from '@/core/format/foldDigits'

// The tutor and the quizzes write formulas into Persian text, and not always in the same way: with dollars or with
// brackets, on one line or over several, with Persian digits. These rules bring them into the one form that the Markdown
// renderer and the typesetter read. Replacements are functions, because "$$" in a replacement string means one dollar.

type MathSegment = { math: false; text: string } | { math: true; tex: string }

const mayHoldMath = (text: string) => /\$|\\[([]/.test(text)

/** Changes the text, but not the code between backticks. */
export const outsideCode = (text: string, change: (piece: string) => string) =>
  text
    .split(/(`[^`\n]*`)/)
    .map((piece, index) => (index % 2 ? piece : change(piece)))
    .join('')

/** "\\[2pt]" is a line break of a formula, not the beginning of one. */
export const bracketsToDollars = (text: string) =>
  text
    .replace(/(?<!\\)\\\[([\s\S]*?)\\\]/g, (_, tex: string) => `$$${tex.trim()}$$`)
    .replace(/(?<!\\)\\\(([\s\S]*?)\\\)/g, (_, tex: string) => `$${tex.trim()}$`)

/** Persian writes the percent sign before the number, a formula behind it. */
const repairFormula = (tex: string) => foldDigits(tex).replace(/\\%\s*(\d+(?:[./]\d+)?)/g, '$1\\%')

const repairLineFormulas = (line: string) =>
  outsideCode(line, piece => piece.replace(/\$\$[^$]+\$\$|\$[^$\n]+\$/g, repairFormula))

export const isFenceLine = (line: string) => /^\s*(?:```|~~~)/.test(line)

/** A display formula within a list item, a quotation or a table stays there. */
const keepsFormulas = (line: string) => /^\s*(?:(?:[-*+]|\d+[.)])\s|[>|])/.test(line)

const placesOfDoubleDollars = (line: string) =>
  [...line.matchAll(/`[^`]*`|\$\$/g)].filter(([match]) => match === '$$').map(({ index }) => index)

/** A full stop or a comma that followed the formula would begin the next paragraph. */
const withoutStop = (text: string) => text.trim().replace(/^[.،؛]+(?!\S)\s*/, '')

/** Puts the display formulas of a line on lines of their own. */
function liftDisplayFormulas(line: string): string[] {
  const places = keepsFormulas(line) ? [] : placesOfDoubleDollars(line)
  if (places.length < 2) return [line]
  const lines: string[] = []
  let rest = 0
  for (let pair = 0; pair + 1 < places.length; pair += 2) {
    const [start, end] = [places[pair]!, places[pair + 1]!]
    const before = pair ? withoutStop(line.slice(rest, start)) : line.slice(0, start).trim()
    const tex = line.slice(start + 2, end).trim()
    if (before) lines.push(before, '')
    if (tex) lines.push('$$', tex, '$$', '')
    rest = end + 2
  }
  const after = withoutStop(line.slice(rest))
  if (after) lines.push(after)
  else if (lines.at(-1) === '') lines.pop()
  return lines
}

/** Repairs what stands between lines of "$$", and gives the rows of a formula more room. */
function repairDisplayFormulas(lines: readonly string[]) {
  let inFence = false
  let inDisplay = false
  return lines.map(line => {
    if (isFenceLine(line)) inFence = !inFence
    else if (!inFence && line === '$$') inDisplay = !inDisplay
    else if (!inFence && inDisplay) return repairFormula(line).replace(/(?<!\\)\\\\(?![[\\])/g, '\\\\[0.9em]')
    return line
  })
}

/** Repairs the formulas of a whole Markdown text. */
export function normaliseMathText(text: string) {
  if (!mayHoldMath(text)) return text
  const result: string[] = []
  let inFence = false
  let inDisplay = false

  const writeLine = (line: string) => result.push(...liftDisplayFormulas(line).map(repairLineFormulas))
  const lines = text.split('\n')
  lines.forEach((line, index) => {
    if (isFenceLine(line)) inFence = !inFence
    if (inFence || isFenceLine(line)) {
      result.push(line)
      return
    }
    if (/^\s*(?:\\\[|\\\]|\$\$)\s*$/.test(line)) {
      inDisplay = !inDisplay
      result.push('$$')
      return
    }
    if (inDisplay) {
      const end = line.search(/\$\$|(?<!\\)\\\]/)
      if (end < 0) {
        result.push(line)
        return
      }
      inDisplay = false
      const before = line.slice(0, end).trimEnd()
      const after = withoutStop(line.slice(end + 2))
      if (before) result.push(before)
      result.push('$$')
      if (after) {
        result.push('')
        writeLine(outsideCode(after, bracketsToDollars))
      }
      return
    }
    const converted = outsideCode(line, bracketsToDollars)
    const opened = index < lines.length - 1 && !keepsFormulas(line) ? openedFormula(converted) : null
    if (!opened) {
      writeLine(converted)
      return
    }
    if (opened.before) {
      writeLine(opened.before)
      result.push('')
    }
    result.push('$$')
    if (opened.tex) result.push(opened.tex)
    inDisplay = true
  })
  return repairDisplayFormulas(result).join('\n')
}

/** Takes a line apart at a display formula that it begins and doesn't end. */
function openedFormula(line: string) {
  const withDollars = outsideCode(line, piece => piece.replace(/(?<!\\)\\\[/, () => '$$'))
  const places = placesOfDoubleDollars(withDollars)
  if (places.length % 2 === 0) return null
  const start = places.at(-1)!
  return { before: withDollars.slice(0, start).trim(), tex: withDollars.slice(start + 2).trim() }
}

/** Cuts a short text into its formulas and what stands between them. */
export function splitMathSegments(text: string): MathSegment[] {
  if (!mayHoldMath(text)) return [{ math: false, text }]
  const converted = bracketsToDollars(text)
  const segments: MathSegment[] = []
  let rest = 0
  for (const match of converted.matchAll(/\$\$([^$]+)\$\$|\$([^$\n]+)\$/g)) {
    if (match.index > rest) segments.push({ math: false, text: converted.slice(rest, match.index) })
    segments.push({ math: true, tex: repairFormula((match[1] ?? match[2]!).trim()) })
    rest = match.index + match[0].length
  }
  if (rest < converted.length || segments.length === 0) segments.push({ math: false, text: converted.slice(rest) })
  return segments
}
