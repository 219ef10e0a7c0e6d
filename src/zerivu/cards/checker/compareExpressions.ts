import { closeEnough, type ExprNode, evaluateExpression, expressionVariables, parseExpression } from './expression'

const samplePoints = [0.37, 1.21, 1.93, 2.71, -0.83, -1.57, 3.4]
const fewestSamples = 3

/** Returns the values of both expressions at each point. */
function sampleBoth(one: ExprNode, other: ExprNode): [number, number][] {
  const names = [...new Set([...expressionVariables(one), ...expressionVariables(other)])]
  return samplePoints.map((_, start) => {
    const values = Object.fromEntries(
      names.map((name, i) => [name, samplePoints[(start + 3 * i) % samplePoints.length]!]),
    )
    return [evaluateExpression(one, values), evaluateExpression(other, values)]
  })
}

/** Tells whether two equations are the same but for their arrangement, as y = 2x - 1 and 4x - 2y = 2. */
export function isSameEquation(wanted: string, given: string): boolean {
  const [one, other] = [wanted, given].map(equation => {
    const [left, right, ...more] = equation.split('=')
    return right && !more.length ? parseExpression(`(${left})-(${right})`) : null
  })
  if (!one || !other) return false
  const [first, ...ratios] = sampleBoth(one, other).map(([a, b]) => a / b)
  return first !== 0 && ratios.every(ratio => closeEnough(ratio, first!, 1e-6))
}

/**
 * Compares two expressions by their values at a few points. Where only one of them has a value, as with x^(2/3) and the
 * cube root of x² below zero, they may still count as equal, and nobody but a teacher can tell.
 */
export function compareExpressions(wanted: string, given: string, tolerance = 1e-6): 'right' | 'wrong' | 'unreadable' {
  const [one, other] = [parseExpression(wanted), parseExpression(given)]
  if (!one || !other) return 'unreadable'
  if (withoutSpaces(wanted) === withoutSpaces(given)) return 'right'
  let compared = 0
  let isUnsure = false
  for (const [a, b] of sampleBoth(one, other)) {
    if (Number.isFinite(a) && Number.isFinite(b)) {
      if (!closeEnough(a, b, tolerance)) return 'wrong'
      compared++
    } else if (Number.isFinite(a) || Number.isFinite(b)) isUnsure = true
  }
  return compared < fewestSamples || isUnsure ? 'unreadable' : 'right'
}

/**
 * Returns how far the values may differ because the answer has rounded decimals, as in 0.667x for 2x/3. One decimal is
 * too few.
 */
export function roundingOf(given: string): number {
  const numerals = given.match(/\d*\.\d{2,}/g) ?? []
  return Math.max(0, ...numerals.map(numeral => 0.5 / 10 ** numeral.split('.')[1]!.length / Number(numeral)))
}

const withoutSpaces = (text: string) => text.replace(/\s/g, '')
