import { closeEnough, evaluateExpression, expressionVariables, parseExpression } from './expression'

const samplePoints = [0.37, 1.21, 1.93, 2.71, -0.83, -1.57, 3.4]
const fewestSamples = 3

/**
 * Compares two expressions by their values at a few points. Where only one of them has a value, as with x^(2/3) and the
 * cube root of x² below zero, they may still count as equal, and nobody but a teacher can tell.
 */
export function compareExpressions(wanted: string, given: string): 'right' | 'wrong' | 'unreadable' {
  const [one, other] = [parseExpression(wanted), parseExpression(given)]
  if (!one || !other) return 'unreadable'
  if (withoutSpaces(wanted) === withoutSpaces(given)) return 'right'
  const names = [...new Set([...expressionVariables(one), ...expressionVariables(other)])]
  let compared = 0
  let isUnsure = false
  for (const start of samplePoints.keys()) {
    const values = Object.fromEntries(
      names.map((name, i) => [name, samplePoints[(start + 3 * i) % samplePoints.length]!]),
    )
    const [a, b] = [evaluateExpression(one, values), evaluateExpression(other, values)]
    if (Number.isFinite(a) && Number.isFinite(b)) {
      if (!closeEnough(a, b, 1e-6)) return 'wrong'
      compared++
    } else if (Number.isFinite(a) || Number.isFinite(b)) isUnsure = true
  }
  return compared < fewestSamples || isUnsure ? 'unreadable' : 'right'
}

const withoutSpaces = (text: string) => text.replace(/\s/g, '')
