import { changesAmount } from './answerWords'

/** How many base units of its dimension a unit is. Only units of the same dimension can be compared. */
export interface UnitDef {
  dim: string
  factor: number
  /** Where the scale begins, in base units. Only degrees Celsius don't begin at zero. */
  start?: number
}

/**
 * The units by their dimensions, which are written as powers: M1L1T-2 is a force. Latin symbols are stored in lower
 * case, since students don't care for it. Only where a capital makes another unit does the symbol keep it.
 */
const unitsByDimension: Record<string, Record<string, number>> = {
  L1: { m: 1, km: 1000, dm: 0.1, cm: 0.01, mm: 0.001, μm: 1e-6, nm: 1e-9, متر: 1, سانت: 0.01, سانتی: 0.01 },
  T1: { s: 1, min: 60, h: 3600, ms: 0.001, μs: 1e-6, ثانیه: 1, دقیقه: 60, ساعت: 3600, روز: 86400, هفته: 604800 },
  M1: { kg: 1, g: 0.001, mg: 1e-6, گرم: 0.001, کیلو: 1, تن: 1000 },
  'M1L1T-2': { n: 1, kn: 1000, نیوتون: 1, نیوتن: 1 },
  'M1L2T-2': {
    ...{ j: 1, kj: 1000, MJ: 1e6, cal: 4.184, kcal: 4184, kwh: 3.6e6, ev: 1.602e-19, Nm: 1 },
    ...{ ژول: 1, کالری: 4.184, الکترونولت: 1.602e-19 },
  },
  'M1L2T-3': { w: 1, kw: 1000, MW: 1e6, وات: 1 },
  'M1L-1T-2': { pa: 1, kpa: 1000, MPa: 1e6, atm: 101325, پاسکال: 1, اتمسفر: 101325 },
  'M1L2T-3I-1': { v: 1, mv: 0.001, kv: 1000, MV: 1e6, ولت: 1 },
  I1: { a: 1, ma: 0.001, μa: 1e-6, آمپر: 1 },
  'M1L2T-3I-2': { ohm: 1, Ω: 1, kω: 1000, اهم: 1 },
  T1I1: { c: 1, mc: 0.001, μc: 1e-6, uc: 1e-6, nc: 1e-9, کولن: 1, کولمب: 1 },
  'T-1': { hz: 1, khz: 1000, MHz: 1e6, هرتز: 1 },
  'M1T-2I-1': { T: 1, mT: 0.001, تسلا: 1 },
  N1: { mol: 1, mmol: 0.001, مول: 1 },
  L3: { l: 0.001, lit: 0.001, ml: 1e-6, cc: 1e-6, لیتر: 0.001, سیسی: 1e-6 },
  'L-3N1': { M: 1000, mM: 1, مولار: 1000 },
  K1: { k: 1, کلوین: 1 },
  'M-1L-2T4I2': { μf: 1e-6, nf: 1e-9, pf: 1e-12, f: 1, فاراد: 1 },
  angle1: { '°': 1, درجه: 1, rad: 180 / Math.PI, رادیان: 180 / Math.PI },
  percent1: { '%': 1, درصد: 1 },
}

/** What is usually written with Latin symbols. Others, such as a/n, are formulas rather than units. */
const usualCompounds = [
  ...['m^2', 'dm^2', 'cm^2', 'mm^2', 'km^2', 'm^3', 'dm^3', 'cm^3', 'mm^3'],
  ...['m/s', 'km/s', 'cm/s', 'm/min', 'km/h', 'm/s^2', 'cm/s^2', 'rad/s', 'j/s', 'j/kg', 'kj/kg', 'kj/mol', 'j/mol'],
  ...['n/kg', 'n/m', 'n/cm', 'n/c', 'v/m', 'n/m^2', 'w/m^2', 'n*m', 'kg*m/s', 'n*s', 'kw*h', 'w*h', 'v*a', 'v/a'],
  ...['kg/m^3', 'g/cm^3', 'g/ml', 'g/l', 'mg/l', 'kg/l', 'mol/l', 'mmol/l'],
  ...['g/mol', 'kg/mol', 'l/mol', 'mol/s', 'l/min'],
]

/** Persian names take any of these in front. */
const prefixes = {
  ...{ مگا: 1e6, کیلو: 1000, هکتو: 100, دسی: 0.1, سانتی: 0.01, میلی: 0.001, میکرو: 1e-6, نانو: 1e-9, پیکو: 1e-12 },
}

const readPowers = (dim: string) =>
  Array.from(dim.matchAll(/([a-z]+|[A-Z])(-?\d)/g), ([, name, power]) => [name!, Number(power)] as const)

/** Multiplies two units, the second one raised to a power. */
function multiply(one: UnitDef, other: UnitDef, power = 1): UnitDef {
  const powers: Record<string, number> = Object.fromEntries(readPowers(one.dim))
  for (const [name, count] of readPowers(other.dim)) powers[name] = (powers[name] ?? 0) + count * power
  const dim = Object.keys(powers)
    .sort()
    .flatMap(name => (powers[name] ? name + powers[name] : []))
  return { dim: dim.join(''), factor: one.factor * other.factor ** power }
}

const pureNumber: UnitDef = { dim: '', factor: 1 }
/** Persian units are written with a space, a non-joiner or nothing between their words, and some without their madda. */
const foldGaps = (name: string) => name.replace(/[\s\u200c]/g, '').replace('آ', 'ا')

export const celsius: UnitDef = { dim: 'K1', factor: 1, start: 273.15 }
const celsiusName = /^(?:°c|(?:درجه)?(?:سانتیگراد|سلسیوس|سلسیوز))$/i

/** «بر» and «در», also where they are written without a space: «کیلومتربرساعت». */
const divisionMark =
  /[\s\u200c]*(?:\/|[\s\u200c](?:بر|در)(?=[\s\u200c])|بر(?=ثانیه|دقیقه|ساعت|مجذور|مول|متر|لیتر|کیلو|سانتی))[\s\u200c]*/

const table = new Map(
  Object.entries(unitsByDimension).flatMap(([dim, units]) =>
    Object.entries(units).map(([name, factor]) => [foldGaps(name), multiply(pureNumber, { dim, factor })] as const),
  ),
)
for (const name of usualCompounds) {
  const compound = readCompound(name)!
  for (const written of [name, name.replace('*', '.')]) table.set(written, compound)
}

export const unitTable: ReadonlyMap<string, UnitDef> = table

function findSimple(text: string): UnitDef | undefined {
  const name = foldGaps(text)
    .replace(/^u(?=[a-zΩ])/i, 'μ')
    .replace(/^درجه(?=کلوین)/, '')
  if (celsiusName.test(name)) return celsius
  const known = table.get(name) ?? table.get(name.toLowerCase())
  if (known) return known
  const [prefix, size] = Object.entries(prefixes).find(([start]) => name.startsWith(start)) ?? []
  const base = prefix && table.get(name.slice(prefix.length))
  return base && size ? { dim: base.dim, factor: base.factor * size } : undefined
}

/** Reads one factor of a compound, as in "m^2", «سانتی‌متر مکعب» and «مجذور ثانیه». */
function readFactor(text: string): UnitDef | undefined {
  const [, before, name = '', after] =
    /^\s*(مجذور|مربع)?([^^]*?)[\s\u200c]*(\^?-?\d|مربع|مجذور|مکعب)?\s*$/.exec(text) ?? []
  const sign = before ?? after
  const unit = findSimple(name)
  if (!unit || !sign) return unit
  return multiply(pureNumber, unit, sign === 'مکعب' ? 3 : Number(sign.replace('^', '')) || 2)
}

/** «نیوتن متر» is a product. */
function readProduct(text: string): UnitDef | undefined {
  const whole = readFactor(text)
  if (whole) return whole
  for (const { 0: gap, index } of text.matchAll(/[\s\u200c*.]+/g)) {
    const [left, right] = [readFactor(text.slice(0, index)), readFactor(text.slice(index + gap.length))]
    if (left && right) return multiply(left, right)
  }
  return undefined
}

function readCompound(text: string): UnitDef | null {
  const [above, ...below] = text.split(divisionMark).map(readProduct)
  if (!above || below.includes(undefined)) return null
  return below.reduce<UnitDef>((unit, divisor) => multiply(unit, divisor!, -1), above)
}

function findUnit(text: string): UnitDef | null {
  // Phones have no raised digits, so an area is written as "m2".
  const name = text
    .replace(/([a-z])(?=-?\d)/gi, '$1^')
    .replace(/[.*]([a-z]+)\^\(?-(\d)\)?/gi, '/$1^$2')
    .replace(/\^1$/, '')
  const known = findSimple(name)
  if (known) return known
  if (!/[\u0600-\u06ff]/.test(name)) return null
  const written = name.replace(/ه[\s\u200c]ی(?=[\s\u200c])/g, 'ه')
  // «۵ متره» and «۵ متر بر ثانیه‌ست» only add "it is".
  const unspoken = written.replace(/(?:\u200c?ست|ه)$/, '')
  return readCompound(written) ?? (unspoken === written ? null : (findSimple(unspoken) ?? readCompound(unspoken)))
}

export const isSameMeasure = (one: UnitDef | null, other: UnitDef | null) =>
  Boolean(one && other && one.dim === other.dim && one.factor === other.factor)

export interface SplitAmount {
  number: string
  unit: UnitDef | null
  /** The unit as it was written, also one that the table lacks; empty if there is none. */
  unitText: string
  /** The words that say what is counted, as in «۲ مول آب» and «۳ نفر». */
  counted: string
}

const unitCharacter = /[a-z\d°%Ωμ/^*.\u0600-\u06ff\u200c-]/i
const unitStart = /[a-z°%Ωμ\u0600-\u06ff]/i
const numberEnd = /[\d).a-z]/i

/** In the math field a typed "5 m/s" becomes a fraction, with the number in it or before it. */
const unitFraction = /^(?:\(\()?([\d.]+)\s*(?:\(\()?([A-Za-z]{1,3})\)\/\(([A-Za-z]{1,3}(?:\^\d)?)\)\)$/

/** The same behind any other number, as in 2×10³ m/s. */
const unitBehind = /(?<=\d\)?\s*)\(\(([A-Za-z]{1,3})\)\/\(([A-Za-z]{1,3}(?:\^\d)?)\)\)$/

/** Takes a plain text such as "5 km/h" apart. Where no unit is recognised, the whole text is the number. */
export function splitNumberUnit(text: string): SplitAmount {
  const whole = text
    .trim()
    .replace(unitFraction, '$1 $2/$3')
    .replace(unitBehind, ' $1/$2')
    .replace(/(?<=[a-z]) ?\/ ?(?=[a-z])/gi, '/')
    .replace(/(?<=\d ?pi)(?=[a-z])/g, ' ')
    .replace(/(?<=\d) ?\(([a-zμΩ°][\w/^]*)\)$/i, ' $1')
  const [, first = '', number = ''] = /^([a-zμΩ][\w/^]*) ([-+]?[\d.]+)$/i.exec(whole) ?? []
  return joinAmounts(whole) ?? splitOne(first && findUnit(first) ? `${number} ${first}` : whole)
}

function splitOne(whole: string): SplitAmount {
  const words = /^(.*?(?:\d[\d.)]*|\dpi|\spi))\s*([\u0600-\u06ff](?:[\u0600-\u06ff\u200c\s/]|\^-?\d)*)$/.exec(whole)
  if (words) return { number: words[1]!.trim(), ...splitUnitWords(words[2]!.trim()) }
  const start = findUnitStart(whole)
  const unitText = whole.slice(start)
  const unit = unitText ? findUnit(unitText) : null
  if (!unit) return { number: whole, unit: null, unitText: '', counted: '' }
  return { number: whole.slice(0, start).trim(), unit, unitText, counted: '' }
}

const mostUnitWords = 6

/** The unit is as long as it can be. Where it may go on, as before «بر», or where a word turns the meaning, nothing is known. */
function splitUnitWords(text: string): Omit<SplitAmount, 'number'> {
  const words = text.split(/\s/)
  for (let count = Math.min(words.length, mostUnitWords); count > 0; count--) {
    const unit = findUnit(words.slice(0, count).join(' '))
    const counted = words.slice(count).join(' ')
    if (unit && (changesAmount(counted) || /^(?:بر|در|به توان|مربع|مکعب)(?!\S)/.test(counted))) break
    if (unit) return { unit, unitText: text, counted }
  }
  return { unit: null, unitText: text, counted: text }
}

/** «۲ ساعت و ۳۰ دقیقه», «۲ ساعت و نیم» and "2h 30min" are one amount, in the first of the units, which is the larger. */
function joinAmounts(text: string): SplitAmount | null {
  const pieces = text.split(/\s+و\s*(?=[\d(])|(?<=\d\s*[a-z]+)\s+(?=\d)/i)
  if (pieces.length !== 2) return null
  const [first, rest] = pieces.map(splitOne) as [SplitAmount, SplitAmount]
  if (!first.unit) return null
  const isHalf = rest.number.startsWith('((') && !rest.unitText
  const share = isHalf ? 1 : rest.unit?.dim === first.unit.dim ? rest.unit.factor / first.unit.factor : 0
  const isPart = isHalf || (share > 0 && share < 1)
  return isPart ? { ...first, number: `${first.number}+${rest.number}*${share}` } : null
}

/** The unit is as long as it can be, has no spaces, and follows a number or a closed parenthesis. */
function findUnitStart(text: string) {
  let first = text.length
  while (first > 0 && unitCharacter.test(text[first - 1]!)) first--
  for (let at = first; at < text.length; at++) {
    if (unitStart.test(text[at]!) && numberEnd.test(text.slice(0, at).trimEnd().at(-1) ?? '')) return at
  }
  return text.length
}
