import { foldDigits } from '@/core/format/foldDigits'
import { repairSlashDecimals } from '../../math/latexRepairs'
import { foldLetters } from './answerWords'
import { readDate } from './calendarDate'

/** Commands that only set their argument upright or bold, or mark it as a vector. */
const fontCommands = new Set(['mathrm', 'text', 'textrm', 'mathit', 'mathbf', 'operatorname', 'vec', 'overrightarrow'])

const deepestNesting = 200

const symbols: Partial<Record<string, string>> = {
  ...{ cdot: '*', times: '*', div: '/', pi: 'pi', pm: '±', exponentialE: 'e' },
  ...{
    infty: '∞',
    rightarrow: '→',
    longrightarrow: '→',
    to: '→',
    in: '∈',
    le: '≤',
    leq: '≤',
    ge: '≥',
    geq: '≥',
    ne: '≠',
    neq: '≠',
  },
  ...{
    Delta: 'Δ',
    alpha: 'α',
    theta: 'θ',
    lambda: 'λ',
    rho: 'ρ',
    omega: 'ω',
    mu: 'μ',
    Omega: 'Ω',
    degree: '°',
    min: 'min',
    '%': '%',
    '{': '(',
    '}': ')',
  },
  ...{ sin: 'sin', cos: 'cos', tan: 'tan', cot: 'cot', ln: 'ln', log: 'log', exp: 'exp' },
}

/** What a Persian keyboard and a phone's symbols write differently, in the order of replacement. */
const spellings: [RegExp, string][] = [
  // Invisible marks come along when a text is copied.
  [/[\u200e\u200f\u202a-\u202e\u2066-\u2069\ufeff]/g, ''],
  [/(?<=\d)\u200c/g, ' '],
  [/\{/g, '('],
  [/\}/g, ')'],
  // On a Persian keyboard the longest dash is the one that stretches letters.
  [/[−–—]|(?<![\u0620-\u064a])ـ(?=\s*[\d.(√])/g, '-'],
  [/(?<![\w)]\s*)(?:\+-|-\+)/g, '±'],
  [/\s*[*×·]\s*/g, '*'],
  [/[’′`]/g, "'"],
  [/÷/g, '/'],
  [/(\d)\s*x\s*(?=10\s*\^)/gi, '$1*'],
  [/π/g, 'pi'],
  [/μ\s+|µ/g, 'μ'],
  [/٪/g, '%'],
  [/[º˚]/g, '°'],
  [/℃/g, '°C'],
  [/بی[\s\u200c]*نهایت/g, '∞'],
  [/>=/g, '≥'],
  [/<=/g, '≤'],
  [/√\s*\(/g, 'sqrt('],
  [/√\s*(\d+(?:[.٫]\d+)?|[A-Za-z])/g, 'sqrt($1)'],
  [/\^\((-?\d+)\)(?![\d.])/g, '^$1'],
  [/٫/g, '.'],
  [/٬/g, ''],
  [/،/g, ','],
  [/(\d)\s*e\s*([-+]?\d)/gi, '$1e$2'],
  // Persian writes the percent sign before the number.
  [/^\s*%\s*([\d./]+)\s*$/, '$1%'],
  [/\*\*/g, '^'],
  [/\|([^|]+)\|/g, 'abs($1)'],
  // Two spaces in a row make a full stop on a phone.
  [/(?<=\D)\s*\.\s*$/, ''],
]

/** "2 mol NaCl" tells how much of something it is. The unit is enough. */
const measuredSubstance = /(?<![A-Za-z])(mol|mmol|g|kg|mg|L|mL)\s+[A-Z][A-Za-z\d]*$/

/** Three and a half is written as 3½, in LaTeX and in plain text, and is not a product. */
const mixedNumber = /(?<![\w.^)])(\d+)\s*(?:\(\((\d+)\)\/\((\d+)\)\)|(?<=\s)(\d+)\/(\d+)(?![\d.]))/g

/** Turns LaTeX, or what a student typed, into the plain text that expressions are read from. */
export function latexToPlain(text = ''): string {
  const folded = foldLetters(foldDigits(text))
  const date = readDate(folded)
  if (date) return date

  const prepared = folded
    .replace(/[₀-₉]/g, digit => `_${digit.charCodeAt(0) & 15}`)
    .replace(/[⁺⁻⁰¹²³⁴-⁹ⁿˣ]+/g, raised => `^{${raised.normalize('NFKC').replace('−', '-')}}`)
    .replace(/[¼½¾⅐-⅞]/g, fraction => fraction.normalize('NFKC').replace(/(.+)⁄(.+)/, '{($1)/($2)}'))
    // In LaTeX an exponent without braces is one character. In plain text 2^10 is what it looks like.
    .replace(/\$[^$]*\$/g, formula => formula.replace(/\^(\d)(?=\d)/g, '^{$1}'))
    .replaceAll('$', '')
    .replace(/\\placeholder\s*\{[^{}]*\}/g, '')
    .replace(/\\left\s*(?:\||\\[lr]?vert)|\\lvert/g, 'abs(')
    .replace(/\\right\s*(?:\||\\[lr]?vert)|\\rvert/g, ')')
    .replace(/\\(?:left|right|displaystyle)(?![A-Za-z])|\\!/g, '')
    // A thin space groups the digits of a large number, or stands before its unit.
    .replace(/(\d)\\[,; ](?=\d{3}(?!\d))/g, '$1')
    .replace(/\\[,; ]/g, ' ')
    .replace(/\^\s*\{?\s*\\circ\s*\}?/g, '°')
  let plain = rewriteGroups(prepared)
  for (const [spelling, replacement] of spellings) plain = plain.replace(spelling, replacement)
  return repairSlashDecimals(plain)
    .replace(mixedNumber, (_, whole, a, b, c, d) => `(${whole}+(${a ?? c})/(${b ?? d}))`)
    .trim()
    .replace(measuredSubstance, '$1')
}

/** Writes braces, fractions and roots with parentheses, in one pass from left to right. */
function rewriteGroups(text: string): string {
  let at = 0
  let depth = 0

  /** Reads up to the closing character, or to the end if there is none. */
  function readUntil(close?: string): string {
    // What is nested too deeply stays as it is, and then nothing can read it.
    if (depth >= deepestNesting) return text.slice(at, (at = text.length))
    depth++
    const pieces: string[] = []
    while (at < text.length && text[at] !== close) pieces.push(readPiece())
    at++
    depth--
    return pieces.join('')
  }

  function readPiece(): string {
    const character = text[at]!
    if (character === '\\') return readCommand()
    at++
    return character === '{' ? `(${readUntil('}')})` : character
  }

  function readArgument(): string {
    skipSpaces()
    if (text[at] === '{') {
      at++
      return readUntil('}')
    }
    if (at >= text.length || depth >= deepestNesting) return ''
    depth++
    const piece = readPiece()
    depth--
    return piece
  }

  function readCommand(): string {
    const name = /^(?:[A-Za-z]+|.?)/s.exec(text.slice(at + 1, at + 30))![0]
    const follows = text[at - 1] ?? ''
    at += name.length + 1
    if (/^[dt]?frac$/.test(name)) return `((${readArgument()})/(${readArgument()}))`
    if (name === 'sqrt') return readRoot()
    // Without a gap, the metre of "5\mathrm{m}" would look like a variable.
    if (fontCommands.has(name)) return (/\d/.test(follows) ? ' ' : '') + readArgument()
    return (Object.hasOwn(symbols, name) && symbols[name]) || `\\${name}`
  }

  function readRoot(): string {
    skipSpaces()
    if (text[at] !== '[') return `sqrt(${readArgument()})`
    at++
    const index = readUntil(']')
    return `((${readArgument()})^(1/(${index})))`
  }

  function skipSpaces() {
    while (text[at] === ' ') at++
  }

  return readUntil()
}
