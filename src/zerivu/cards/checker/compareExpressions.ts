import {
  closeEnough,
  dropFunctionNames,
  type ExprNode,
  evaluateExpression,
  expressionVariables,
  parseExpression,
} from './expression'

/** The far ones tell |x - 4| from 4 - x. */
const samplePoints = [0.37, 1.21, 1.93, 2.71, -0.83, -1.57, 3.4, 13.7, -5.2, 6.3]
const fewestSamples = 3

/** Gives each variable of both expressions a value, several times. */
function sampleValues(one: ExprNode, other: ExprNode): Record<string, number>[] {
  const names = [...new Set([...expressionVariables(one), ...expressionVariables(other)])]
  return samplePoints.map((_, start) =>
    Object.fromEntries(names.map((name, i) => [name, samplePoints[(start + 3 * i) % samplePoints.length]!])),
  )
}

/**
 * Tells whether an equation says the same as "name = text", however it is arranged: 4x - 2y = 2 for y = 2x - 1, and
 * R = V/I for V = IR. Then it holds where the name has that value, and only there.
 */
export function isSameEquation(name: string, text: string, given: string): boolean {
  const [left = '', right = '', ...more] = given.split('=')
  const [wanted, difference] = [parseExpression(text), parseExpression(`(${left})-(${right})`)]
  if (!wanted || !difference || !left || !right || more.length || hasBothCases(`${name}${text}`)) return false
  const solved = name.toLowerCase()
  const gapAt = (values: Record<string, number>, value: number) =>
    Math.abs(evaluateExpression(difference, { ...values, [solved]: value }))
  const samples = sampleValues(wanted, difference)
    .map(values => ({ values, value: evaluateExpression(wanted, values) }))
    .filter(({ value }) => Number.isFinite(value))
  return (
    samples.length >= fewestSamples &&
    samples.every(
      ({ values, value }) => gapAt(values, value) < 1e-9 * (1 + Math.abs(value)) && gapAt(values, value + 1) > 1e-6,
    )
  )
}

/** A phone begins with a capital, so T is t. Only a text with both of them means two things. */
const hasBothCases = (text: string) => {
  const letters = dropFunctionNames(text)
  return [...letters].some(letter => letter !== letter.toLowerCase() && letters.includes(letter.toLowerCase()))
}

/**
 * Compares two expressions by their values at a few points. Where only one of them has a value, as with x^(2/3) and the
 * cube root of x² below zero, they may still count as equal, and nobody but a teacher can tell.
 */
export function compareExpressions(wanted: string, given: string, tolerance = 1e-6): 'right' | 'wrong' | 'unreadable' {
  const [one, other] = [parseExpression(wanted), parseExpression(given)]
  if (!one || !other) return 'unreadable'
  if (isSameText(wanted, given)) return 'right'
  if (hasBothCases(wanted)) return 'unreadable'
  let compared = 0
  let isUnsure = false
  for (const values of sampleValues(one, other)) {
    const [a, b] = [evaluateExpression(one, values), evaluateExpression(other, values)]
    if (Number.isFinite(a) && Number.isFinite(b)) {
      if (!closeEnough(a, b, tolerance)) return 'wrong'
      compared++
    } else if (Number.isFinite(a) || Number.isFinite(b)) isUnsure = true
  }
  return compared < fewestSamples || isUnsure ? 'unreadable' : 'right'
}

/**
 * Returns how far the value may differ because the answer has a rounded decimal, as in 0.667x for 2x/3. One digit is too
 * few.
 */
export function roundingOf(given: string): number {
  const numerals = given.match(/\d*\.\d{2,}/g) ?? []
  const rounded = numerals.filter(numeral => /[1-9]\d/.test(numeral.replace('.', '')))
  return Math.max(0, ...rounded.map(numeral => 0.5 / 10 ** numeral.split('.')[1]!.length / Number(numeral)))
}

const withoutSpaces = (text: string) => text.replace(/\s/g, '')
export const isSameText = (one: string, other: string) => withoutSpaces(one) === withoutSpaces(other)
