import { closeEnough, constantValue, parseExpression } from './expression'
import { splitNumberUnit, type UnitDef, unitTable } from './units'
import type { Verdict } from './verdict'

/** A number that is the answer, with its unit. */
export interface Amount {
  value: number
  unit: UnitDef | null
  /** The unit as it was written. */
  unitText: string
  /** What a key such as «۲/۵» may mean as well: its slash is a fraction's or a decimal's. */
  otherValue?: number
}

const tolerance = 0.01

/** A right angle may be given as 90° or as π/2, and a half as 50 % or as 0.5. */
const bareUnits: Partial<Record<string, number>> = { angle: 180 / Math.PI, pct: 100 }

/** Words behind a number that leave it as it is. */
const plainCounts = new Set(['تا', 'عدد', 'بار'])

/** Judges an answer of one number. `given` is plain text without a label. */
export function judgeAmount(wanted: Amount, given: string): Verdict {
  const { number, unit, unitText } = splitNumberUnit(given)
  const value = constantValue(number)
  if (!Number.isFinite(value)) return isAlgebra(number) ? 'wrong' : 'unreadable'
  if (unit && wanted.unit) {
    if (unit.dim !== wanted.unit.dim) return 'unit'
    return closeEnough(value * unit.factor, wanted.value * wanted.unit.factor, tolerance) ? 'right' : 'wrong'
  }
  if (closeEnough(value, wanted.value, tolerance)) {
    const isUnknownUnit = wanted.unit && unitText
    const isCount = !unit && !wanted.unit && Number.isSafeInteger(value) && Number.isSafeInteger(wanted.value)
    return isUnknownUnit || (isCount && value !== wanted.value) ? 'unreadable' : 'right'
  }
  // An unknown unit may hide a factor, as in "2 million" for 2000000 and in "23 pairs" for 46.
  const isUnknown = (!unit && !plainCounts.has(unitText)) || (!wanted.unit && wanted.unitText)
  const mayBeRight =
    (unitText && unitText !== wanted.unitText && isUnknown) ||
    (wanted.otherValue !== undefined && closeEnough(value, wanted.otherValue, tolerance)) ||
    (unit && isConverted(value, unit, wanted.value)) ||
    (wanted.unit && isConverted(wanted.value, wanted.unit, value)) ||
    // Without its sign, the 30 in sin(30) may still be degrees.
    /sin|cos|tan|cot/i.test(number)
  return mayBeRight ? 'unreadable' : 'wrong'
}

/** Tells whether the bare number is the amount in another unit, which the question may have asked for. */
function isConverted(value: number, { dim, factor }: UnitDef, bare: number) {
  const factors = [...unitTable.values()].filter(other => other.dim === dim).map(other => other.factor)
  return [...factors, bareUnits[dim] ?? 1].some(other => closeEnough((value * factor) / other, bare, tolerance))
}

/**
 * Tells whether the text is surely an expression with variables. Several letters in a row may be a word, and letters
 * behind a lone number a unit that the table lacks.
 */
function isAlgebra(text: string) {
  if (!parseExpression(text)) return false
  const letters = text.replace(/sqrt|sin|cos|tan|cot|ln|log|abs|exp|pi/gi, ' ')
  if (!/[a-z]/i.test(letters) || /[a-z]{2}/i.test(letters)) return false
  const fromLetter = letters.slice(letters.search(/[a-z]/i)).replace(/\^\(?-/g, '^')
  return !/^[-+(\s]*[\d.]/.test(letters) || /[-+]/.test(fromLetter)
}
