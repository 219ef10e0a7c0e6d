import { foldDigits } from '@/core/format/foldDigits'
import { setItemNames, splitSetItems, stripAnswerLabel, unwrapSet } from './answerItems'
import { changesAmount, normalizeAnswerText, saysTheSame, truthOf } from './answerWords'
import { isDate } from './calendarDate'
import { compareExpressions, isSameEquation, isSameText, roundingOf } from './compareExpressions'
import { closeEnough, constantValue, dropFunctionNames, parseExpression } from './expression'
import { type Amount, isOtherThing, judgeAmount, plainCounts } from './judgeAmount'
import { writeInDigits } from './numberWords'
import {
  dropWords,
  foldFormula,
  foldGenotype,
  foldMarks,
  isFormula,
  isGenotype,
  isPersian,
  isSameUnit,
} from './otherForms'
import { readingsOf, slashToPoint } from './otherReadings'
import { latexToPlain } from './plainMath'
import { splitNumberUnit } from './units'
import type { Verdict } from './verdict'

// Judges a student's answer on the device. It is final where it says "right", "wrong" or "unit", so it says those only
// when it is sure. An "unreadable" answer goes to the server's judge.

export type ExpectedAnswer =
  /** An option of a multiple-choice question, from 1 to 4. */
  | { kind: 'choice'; option: number }
  | ({ kind: 'number' } & Amount)
  /** The name is that of an equation such as "y = 2x - 1". */
  | { kind: 'expr'; text: string; name?: string }
  /** Several values in any order, unless each has a name, as in "x = 2, y = 3". */
  | { kind: 'set'; items: ExpectedAnswer[]; names?: string[] }
  /** Any of these texts. */
  | { kind: 'text'; options: string[] }

/** A wrong answer that students often give, and what is wrong with it. */
export interface AnswerTrap {
  answer: string
  why: string
}

interface CheckResult {
  verdict: Verdict
  /** The trap that the student fell into. */
  trap?: AnswerTrap
}

/** Longer than any answer of a student. */
const longestText = 4000
const mostItems = 20

const optionNumber = /^(?:گزینه\u200c?[یٔ]?\s*)?\(?([1-4])\)?$/
const persianSlash = /[۰-۹٠-٩]\s*\/\s*[۰-۹٠-٩]/

export function checkAnswer(expected: ExpectedAnswer, answer: string, traps: readonly AnswerTrap[] = []): CheckResult {
  if (!answer.trim()) return { verdict: 'unreadable' }
  const verdict = judgeAnswer(expected, answer)
  if (verdict === 'right') return { verdict }
  const trap = traps.find(({ answer: wrongAnswer }) => {
    const key = parseAnswerKey(wrongAnswer)
    return key && judgeAnswer(key, answer) === 'right'
  })
  return trap ? { verdict: 'wrong', trap } : { verdict }
}

/** Long gaps say nothing, and would slow the regular expressions down. */
const shortenGaps = (text: string) => text.replace(/[\s\u200c]{2,}/g, ' ')

/** Reads the answer key of a problem. Returns null if it is blank. */
export function parseAnswerKey(key: string): ExpectedAnswer | null {
  const written = shortenGaps(key.trim())
  if (!written) return null
  if (written.length > longestText) return { kind: 'text', options: [written] }
  const isOneInBars = /^\$?\|[^|]+\|\$?$/.test(written)
  if (/(?<!\\left|\\right)\|/.test(written) && !isOneInBars) return readAlternatives(written)

  // «۵ میلیون» is a number. Without a digit, as in «دو لپه», the number may belong to the word.
  const text = /\d/.test(foldDigits(written)) ? writeKeyInDigits(written) : written
  const plain = joinThousands(latexToPlain(unwrapSet(text)))
  const option = /[()گ]/.test(written) && optionNumber.exec(plain)
  if (option) return { kind: 'choice', option: Number(option[1]) }
  if (isDate(plain)) return { kind: 'text', options: [written] }
  const single = readSingle(written, plain)
  const items = splitSetItems(plain)
  // «یک ساعت و نیم» is one amount.
  if (single.kind !== 'number' && items.length > 1 && items.length <= mostItems) {
    const keys = items.map(parseAnswerKey)
    const names = setItemNames(plain)
    // The halves of a point such as (2, 3) look like options, but their order matters.
    if (keys.every(item => item && item.kind !== 'text' && item.kind !== 'choice'))
      return { kind: 'set', items: keys as ExpectedAnswer[], ...(names?.length === keys.length && { names }) }
  }
  const name = nameOf(plain)
  return single.kind === 'expr' && name ? { ...single, name } : single
}

/** Returns the letter before the sign of an equation such as "y = 2x - 1". */
const nameOf = (plain: string) => /^([a-z])\s*=/i.exec(plain)?.[1]

/** "5 m|500 cm" is one amount, given twice. Other alternatives are texts. */
function readAlternatives(written: string): ExpectedAnswer | null {
  const options = written.split(/(?<!\\left|\\right)\|/).map(option => option.trim())
  const texts = options.filter(Boolean)
  const keys = texts.map(parseAnswerKey)
  const amounts = keys.filter(key => key?.kind === 'number')
  const [first] = amounts
  if (!first) return texts.length ? { kind: 'text', options: texts } : null
  const isSame = (read: (amount: Amount) => number) =>
    amounts.every(amount => closeEnough(read(amount), read(first), 1e-9))
  const isOne = isSame(({ value }) => value) || isSame(({ value, unit }) => value * (unit?.factor ?? 1))
  if (amounts.length < keys.length || !isOne) return { kind: 'text', options: texts }
  return amounts.find(({ unit }) => unit) ?? first
}

/** In «۲ و ۱/۳» the fraction is another value. */
const writeKeyInDigits = (key: string) => writeInDigits(key, /\d\s*\/\s*\d/.test(foldDigits(key)))

function readSingle(written: string, labelled: string): ExpectedAnswer {
  const label = leadingWords(labelled)
  if (changesAmount(label)) return { kind: 'text', options: [written] }
  const plain = stripAnswerLabel(labelled)
  const { number, ...measure } = splitNumberUnit(plain)
  const value = constantValue(number)
  // "2n" is a term, although a careless student may write newtons so. "2s" is none.
  const isTerm = /\d[a-z]$/.test(plain) && !/[gjlsw]$/.test(plain)
  if (Number.isFinite(value) && !isTerm) {
    const otherValue = persianSlash.test(written) ? constantValue(slashToPoint(number)) : Number.NaN
    return {
      kind: 'number',
      value,
      ...measure,
      ...(label && { label }),
      ...(Number.isFinite(otherValue) && { otherValue }),
    }
  }
  if (isFormula(plain)) return { kind: 'expr', text: plain }
  if (isWord(plain) || isGenotype(plain) || !parseExpression(plain)) return readWords(written)
  return { kind: 'expr', text: plain }
}

/** «یک چهارم» and «صد درجه» are amounts. In «تک سلولی» and «دو لپه» the number belongs to the word. */
function readWords(written: string): ExpectedAnswer {
  const { number, ...measure } = splitNumberUnit(latexToPlain(writeKeyInDigits(written)))
  const value = constantValue(number)
  const isAmount = Number.isFinite(value) && (measure.unit || !measure.unitText || plainCounts.has(measure.unitText))
  if (isAmount) return { kind: 'number', value, ...measure }
  // In «تصعید (فرازش)» the second word means the same.
  const [, word, synonym] = /^([^()]+)\(([\u0620-\u06d3\s\u200c]+)\)$/.exec(written) ?? []
  return { kind: 'text', options: word && synonym ? [written, word.trim(), synonym] : [written] }
}

/** Compares the answer with the key alone. */
export function judgeAnswer(expected: ExpectedAnswer, answer: string): Verdict {
  if (answer.length > longestText) return 'unreadable'
  const verdicts = writingsOf(expected, unwrapSet(shortenGaps(answer))).flatMap(written => {
    const plain = latexToPlain(written)
    const text = expected.kind === 'set' ? plain : joinThousands(plain)
    return readingsOf(text, persianSlash.test(answer)).map((reading): Verdict => {
      const verdict = judge(expected, reading.text)
      if (reading.isSure) return verdict
      return verdict === 'right' ? 'unreadable' : 'wrong'
    })
  })
  const order: Verdict[] = ['right', 'unit', 'unreadable']
  return order.find(verdict => verdicts.includes(verdict)) ?? 'wrong'
}

/** «۲ و نیم» may be one value of a set, or two. */
function writingsOf({ kind }: ExpectedAnswer, answer: string): string[] {
  if (kind === 'text' || kind === 'choice') return [answer]
  return kind === 'set' ? [...new Set([writeInDigits(answer, true), writeInDigits(answer)])] : [writeInDigits(answer)]
}

function judge(expected: ExpectedAnswer, plain: string): Verdict {
  const verdict = judgeByKind(expected, plain)
  // «نصف ۸» and «کمتر از ۳» are other numbers.
  const isTurned = expected.kind !== 'text' && changesAmount(leadingWords(plain))
  return verdict === 'right' && isTurned ? 'unreadable' : verdict
}

/** Returns the words that belong to the value behind them, as in «گروه ۱۷». With a colon they would only be a name. */
const leadingWords = (plain: string) =>
  /^[\u0600-\u06ff\u200c\s]+(?=[^:=\u0600-\u06ff\u200c\s])/.exec(plain)?.[0].trim() ?? ''

function judgeByKind(expected: ExpectedAnswer, plain: string): Verdict {
  if (expected.kind === 'number') return judgeNumber(expected, plain)
  if (expected.kind === 'expr') {
    const { text, name } = expected
    if (name && isSameEquation(name, text, plain)) return 'right'
    const verdict = judgeExpression(text, stripAnswerLabel(plain))
    const givenName = nameOf(plain)
    // An equation for something else may still follow from the key.
    return verdict === 'wrong' && name && givenName && givenName !== name ? 'unreadable' : verdict
  }
  if (expected.kind === 'text') return judgeText(expected.options, plain)
  if (expected.kind === 'set') {
    // A set in parentheses is no point, since its key would be one.
    const list = plain
      // The discriminant is a step on the way.
      .replace(/^(?:Δ|D|دلتا)\s*=\s*[\d.]+[\s,]+(?=[a-z])/, '')
      .replace(/^\(([^()]*,[^()]*)\)$/, '$1')
      .replace(/^\((\d+)\+\((\d+)\)\/\((\d+)\)\)$/, '$1,$2/$3')
      .replace(/^[-\d.]+(?:\s+[-\d.]+)+$/, numbers => numbers.replace(/\s+/g, ','))
    const given = splitSetItems(list)
    if (!expected.names || given.length !== expected.items.length) return judgeSet(expected.items, given)
    return judgeNamedSet(expected.items, expected.names, given, setItemNames(plain))
  }
  const option = optionNumber.exec(plain)
  if (!option) return 'unreadable'
  return Number(option[1]) === expected.option ? 'right' : 'wrong'
}

function judgeNumber(wanted: Amount, plain: string): Verdict {
  const given = stripAnswerLabel(plain)
  // In "4 × 3 = 12" only the result counts. In "2x = 12" it is another's.
  const steps = given.split('=')
  const isWorkedOut = steps.length > 1 && Number.isFinite(constantValue(steps.at(-2)!))
  if (isWorkedOut) return judgeAmount(wanted, steps.at(-1)!) === 'right' ? 'right' : 'unreadable'
  const verdict = judgeAmount(wanted, given)
  const label = leadingWords(plain)
  // Words may make another number of it, as in "half of 8", and «دوره ۱۷» is not «گروه ۱۷».
  const isUnsure = verdict === 'right' ? isOtherThing(wanted.label ?? '', label) : label !== ''
  return isUnsure ? 'unreadable' : verdict
}

function judgeExpression(wanted: string, given: string): Verdict {
  if (isFormula(wanted)) return foldFormula(wanted) === foldFormula(dropWords(given)) ? 'right' : 'unreadable'
  const { number, unit } = splitNumberUnit(given)
  // In "5i + 4j N" the unit stands apart. Without the space it may be a variable.
  if (unit && /^\s/.test(given.slice(number.length)) && compareExpressions(wanted, number) === 'right') return 'right'
  const steps = given.split('=')
  if (steps.length > 1)
    return steps.every(step => compareExpressions(wanted, step) === 'right') ? 'right' : 'unreadable'
  const verdict = compareExpressions(wanted, given)
  // A digit behind a letter is mostly meant as an exponent, as in "3x2", so "x2" is no 2x.
  const isDoubtful =
    verdict !== 'unreadable' && /[a-z] ?\d/i.test(dropFunctionNames(given)) && !isSameText(wanted, given)
  if (isDoubtful || verdict !== 'wrong') return isDoubtful ? 'unreadable' : verdict
  const rounding = roundingOf(given)
  // In a sum the decimal is only a part of the value.
  if (rounding && compareExpressions(wanted, given, rounding) === 'right')
    return /.[-+]/.test(given) ? 'unreadable' : 'right'
  if (/[a-z]\d/i.test(wanted)) return 'unreadable'
  const amount = readDoubtfulAmount(wanted)
  const doubtful = amount ? judgeAmount(amount, given) : 'wrong'
  return doubtful === 'right' && !unit ? 'unreadable' : doubtful
}

/** Keys such as "2n" and "5 rad/s" read as expressions, but may be amounts. Then only another number is surely wrong. */
function readDoubtfulAmount(text: string): Amount | null {
  const { number, ...measure } = splitNumberUnit(text)
  const value = constantValue(number)
  if (measure.unit && Number.isFinite(value)) return { value, ...measure }
  const [, lone, letters] = /^([^A-Za-z]*\d\)?)\s*([A-Za-z][A-Za-z\d*/^\s]*)$/.exec(text) ?? []
  const mayBeUnit = lone && letters && /[A-Z]|[a-z]{2}/.test(letters)
  return mayBeUnit ? { value: constantValue(lone), unit: null, unitText: letters, counted: '' } : null
}

function judgeText(options: readonly string[], given: string): Verdict {
  const plain = options.some(isPersian) ? given : dropWords(writeInDigits(given))
  const isMeant = (option: string) => {
    const wanted = latexToPlain(option)
    if (isGenotype(wanted)) return foldGenotype(plain) === foldGenotype(wanted)
    if (/[-+\d∞]/.test(wanted) && foldMarks(wanted) === foldMarks(plain)) return true
    if (isSameUnit(wanted, plain)) return true
    if (normalizeAnswerText(wanted) === normalizeAnswerText(plain) || saysTheSame(plain, wanted)) return true
    if (truthOf(wanted) !== undefined) return truthOf(plain) === truthOf(wanted)
    const key = options.length > 1 ? parseAnswerKey(option) : null
    return key !== null && key.kind !== 'text' && judge(key, plain) === 'right'
  }
  if (options.some(isMeant)) return 'right'
  if (truthOf(plain) !== undefined && options.every(option => truthOf(option) !== undefined)) return 'wrong'
  return 'unreadable'
}

/** Every value must be there once. */
function judgeSet(wanted: readonly ExpectedAnswer[], given: readonly string[]): Verdict {
  if (given.length === 0) return 'unreadable'
  if (given.length !== wanted.length) return given.every(isReadable) ? 'wrong' : 'unreadable'
  const left = [...wanted]
  let isUnsure = false
  for (const item of given) {
    const verdicts = left.map(key => judge(key, item))
    const match = verdicts.indexOf('right')
    if (match >= 0) left.splice(match, 1)
    else if (verdicts.includes('unreadable')) isUnsure = true
    else return 'wrong'
  }
  return isUnsure ? 'unreadable' : 'right'
}

/** Without names the values may be given in the order of the key. */
function judgeNamedSet(
  wanted: readonly ExpectedAnswer[],
  names: readonly string[],
  given: readonly string[],
  givenNames: readonly string[] | null,
): Verdict {
  const verdicts = wanted.map((key, i) => {
    const item = given[givenNames ? givenNames.indexOf(names[i]!) : i]
    return item === undefined ? 'unreadable' : judge(key, item)
  })
  if (verdicts.every(verdict => verdict === 'right')) return 'right'
  return givenNames && !verdicts.includes('unreadable') ? 'wrong' : 'unreadable'
}

/** A lone letter is a name that stands before the values rather than one of them. */
const isReadable = (item: string) => parseExpression(splitNumberUnit(item).number) !== null && !/^[a-z]$/i.test(item)

/** "12,500" without a space is one number. */
const joinThousands = (text: string) =>
  text.replace(/(?<![\d.,])[1-9]\d{0,2}(?:,\d{3})+(?![\d,])/g, number => number.replaceAll(',', ''))

/** "goes" is a word, not the product g·o·e·s. */
const isWord = (text: string) => /^[a-z][a-z' -]*$/i.test(text) && /[a-z]{3}/i.test(dropFunctionNames(text))
