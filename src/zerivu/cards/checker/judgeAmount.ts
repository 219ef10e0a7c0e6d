import { changesAmount, saysTheSame } from './answerWords'
import { isDate } from './calendarDate'
import { closeEnough, constantValue, dropFunctionNames, parseExpression } from './expression'
import { celsius, type SplitAmount, splitNumberUnit, type UnitDef, unitTable } from './units'
import type { Verdict } from './verdict'

/** A number that is the answer, with its unit. */
export interface Amount extends Omit<SplitAmount, 'number'> {
  value: number
  /** The words before the number, as in «گروه ۱۷». */
  label?: string
  /** What a key such as «۲/۵» may mean as well: its slash is a fraction's or a decimal's. */
  otherValue?: number
}

const tolerance = 0.01

const degreesPerRadian = 180 / Math.PI
const angleDim = 'angle1'
const percentDim = 'percent1'
/** A right angle may be given as 90° or as π/2. */
const bareUnits: Partial<Record<string, number>> = { [angleDim]: degreesPerRadian }

/** What is often written for degrees Celsius. */
const celsiusName = /^(?:°|درجه|c)$/i

/** Words behind a number that leave it as it is. */
export const plainCounts = new Set(['تا', 'عدد', 'بار', 'برابر'])

/** Judges an answer of one number. `given` is plain text without a label. */
export function judgeAmount(wanted: Amount, given: string): Verdict {
  const { counted, ...amount } = splitNumberUnit(given)
  const verdict = compareAmounts(wanted, amount)
  // Two years are not two months, and 76 centimetres of mercury are a pressure.
  if (verdict === 'right' && isOtherThing(wanted.counted, counted)) return 'unreadable'
  return verdict === 'unit' && (wanted.counted || counted) ? 'unreadable' : verdict
}

/** Tells whether both say what is counted, and not the same. */
export function isOtherThing(wanted: string, given: string) {
  if (!wanted || !given || plainCounts.has(wanted) || plainCounts.has(given)) return false
  return wanted !== given && !saysTheSame(given, wanted) && !saysTheSame(wanted, given)
}

function compareAmounts(wanted: Amount, { number, unit: written, unitText }: Omit<SplitAmount, 'counted'>): Verdict {
  const isMeantCelsius = wanted.unit?.dim === celsius.dim && celsiusName.test(unitText)
  // «۲۵ درجه» may be a temperature.
  const isMeantAngle = wanted.unit?.dim === angleDim && written === celsius
  const unit = isMeantCelsius ? celsius : isMeantAngle ? wanted.unit : written
  const value = constantValue(number)
  if (!Number.isFinite(value)) return isAlgebra(number) ? 'wrong' : 'unreadable'
  if (unit && wanted.unit) {
    if (unit.dim !== wanted.unit.dim) return mayMeasure(unitText, wanted.unit.dim) ? 'unreadable' : 'unit'
    if (unit.start !== wanted.unit.start)
      return judgeTemperature(value + (unit.start ?? 0) - (wanted.unit.start ?? 0), value, wanted.value)
    const converted = (wanted.value * wanted.unit.factor) / unit.factor
    if (closeEnough(value, converted, tolerance)) return isMiscounted(value, converted, unit) ? 'unreadable' : 'right'
    return isRounded(number, value, converted) ? 'unreadable' : 'wrong'
  }
  if (closeEnough(value, wanted.value, tolerance)) {
    const isUnknownUnit =
      unitText !== wanted.unitText && (wanted.unit ? unitText : unit ? wanted.unitText : changesAmount(unitText))
    const isShare = unit?.dim === percentDim && !wanted.unit && Math.abs(wanted.value) < 1
    return isUnknownUnit || isShare || isMiscounted(value, wanted.value, unit ?? wanted.unit) ? 'unreadable' : 'right'
  }
  // A share may be given as a fraction or in percent.
  const percent = unit?.dim === percentDim ? 0.01 : wanted.unit?.dim === percentDim ? 100 : 0
  if (percent && (!unit || !wanted.unit) && closeEnough(value * percent, wanted.value, tolerance)) return 'right'
  // An unknown unit may hide a factor, as in "2 million" for 2000000 and in "23 pairs" for 46.
  const isUnknown = (!unit && !plainCounts.has(unitText)) || (!wanted.unit && wanted.unitText)
  const mayBeRight =
    (unitText && unitText !== wanted.unitText && isUnknown) ||
    (wanted.otherValue !== undefined && closeEnough(value, wanted.otherValue, tolerance)) ||
    (unit && isConverted(value, unit, wanted.value)) ||
    (wanted.unit && isConverted(wanted.value, wanted.unit, value)) ||
    // An angle may be in degrees here and in radians there.
    (!unit && !wanted.unit && closeEnough(value, wanted.value * degreesPerRadian, tolerance)) ||
    // Without its sign, the 30 in sin(30) may still be degrees. In "log2(8)" the 2 is the base.
    /sin|cos|tan|cot|log\s*\d/i.test(number) ||
    isDate(number) ||
    // Years often go without their century.
    (wanted.value >= 1300 && wanted.value < 1500 && value === wanted.value % 100) ||
    isRounded(number, value, wanted.value)
  return mayBeRight ? 'unreadable' : 'wrong'
}

/** Only a measured amount may be a little off. A count, an angle and a share in whole numbers are exact. */
const isMiscounted = (value: number, wanted: number, unit: UnitDef | null) =>
  value !== wanted &&
  Number.isSafeInteger(value) &&
  Number.isSafeInteger(wanted) &&
  (!unit || unit.dim === angleDim || unit.dim === percentDim)

/** A difference of temperatures is the same number on both scales, and nothing tells whether it is one. */
function judgeTemperature(converted: number, value: number, wanted: number): Verdict {
  if (Math.abs(converted - wanted) < 0.6) return 'right'
  return closeEnough(value, wanted, tolerance) ? 'unreadable' : 'wrong'
}

/** Tells whether a unit of another dimension may have been meant as one of this, as "5 M" is five metres to many. */
const mayMeasure = (unitText: string, dim: string) => unitTable.get(unitText.toLowerCase())?.dim === dim

/** Tells whether the answer is the wanted number, rounded or cut to fewer digits, as 1.4 is for √2. One digit is too few. */
function isRounded(number: string, value: number, wanted: number) {
  const [numeral = ''] = /\d+(?:\.\d+)?/.exec(number) ?? []
  const decimals = numeral.split('.')[1]?.length ?? 0
  const lastPlace = Math.abs(value) / Number(numeral) / 10 ** decimals
  const missing = (wanted - value) * Math.sign(value)
  return numeral.length > 1 && missing >= -lastPlace / 2 && missing < lastPlace
}

/** Tells whether the bare number is the amount in another unit, which the question may have asked for. */
function isConverted(value: number, { dim, factor }: UnitDef, bare: number) {
  const factors = [...unitTable.values()].filter(other => other.dim === dim).map(other => other.factor)
  return [...factors, bareUnits[dim] ?? 1].some(other => closeEnough((value * factor) / other, bare, tolerance))
}

/**
 * Tells whether the text is surely an expression with variables. Several letters in a row may be a word, and letters
 * beside a lone number a unit that the table lacks.
 */
function isAlgebra(text: string) {
  if (!parseExpression(text) || /^[a-z]\s*[\d.]+$/i.test(text)) return false
  const letters = dropFunctionNames(text)
  if (!/[a-z]/i.test(letters) || /[a-z]{2}/i.test(letters)) return false
  const fromLetter = letters.slice(letters.search(/[a-z]/i)).replace(/\^\(?-/g, '^')
  return !/^[-+(\s]*[\d.]/.test(letters) || /[-+]/.test(fromLetter)
}
