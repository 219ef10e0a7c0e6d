/** How many base units of its dimension a unit is. Only units of the same dimension can be compared. */
export interface UnitDef {
  dim: string
  factor: number
}

/**
 * Latin symbols are stored in lower case, since students don't care for it. Only where a capital makes another unit does
 * the symbol keep it.
 */
const unitsByDimension: Record<string, Record<string, number>> = {
  L: {
    ...{ m: 1, km: 1000, dm: 0.1, cm: 0.01, mm: 0.001, μm: 1e-6, nm: 1e-9, متر: 1 },
  },
  L2: {
    ...{ 'm^2': 1, 'cm^2': 1e-4, 'mm^2': 1e-6, 'km^2': 1e6 },
    ...{ 'متر مربع': 1, 'سانتی‌متر مربع': 1e-4, 'میلی‌متر مربع': 1e-6, 'کیلومتر مربع': 1e6 },
  },
  T: { s: 1, min: 60, h: 3600, ms: 0.001, μs: 1e-6, ثانیه: 1, دقیقه: 60, ساعت: 3600 },
  M: { kg: 1, g: 0.001, mg: 1e-6, گرم: 0.001 },
  'L/T': { 'm/s': 1, 'km/s': 1000, 'km/h': 1 / 3.6, 'cm/s': 0.01, 'متر بر ثانیه': 1, 'کیلومتر بر ساعت': 1 / 3.6 },
  'L/T2': { 'm/s^2': 1, 'متر بر مجذور ثانیه': 1 },
  F: { n: 1, kn: 1000, نیوتون: 1, نیوتن: 1 },
  E: { j: 1, kj: 1000, MJ: 1e6, cal: 4.184, kcal: 4184, ev: 1.602e-19, ژول: 1 },
  P: { w: 1, kw: 1000, MW: 1e6, 'j/s': 1, وات: 1 },
  Pr: { pa: 1, kpa: 1000, MPa: 1e6, atm: 101325, پاسکال: 1 },
  V: { v: 1, mv: 0.001, kv: 1000, MV: 1e6, ولت: 1 },
  I: { a: 1, ma: 0.001, μa: 1e-6, آمپر: 1 },
  R: { ohm: 1, Ω: 1, kω: 1000, اهم: 1 },
  Q: { c: 1, mc: 0.001, μc: 1e-6, uc: 1e-6, nc: 1e-9, کولن: 1 },
  f: { hz: 1, khz: 1000, MHz: 1e6, هرتز: 1 },
  B: { T: 1, mT: 0.001 },
  n: { mol: 1, mmol: 0.001, مول: 1 },
  Vol: { l: 1, ml: 0.001, 'm^3': 1000, 'cm^3': 0.001, لیتر: 1, 'متر مکعب': 1000, 'سانتی‌متر مکعب': 0.001 },
  'n/Vol': { 'mol/l': 1, M: 1, mM: 0.001, 'مول بر لیتر': 1, مولار: 1 },
  'M/n': { 'g/mol': 0.001 },
  Temp: { k: 1 },
  angle: { '°': 1, درجه: 1 },
  Cap: { μf: 1e-6, nf: 1e-9, pf: 1e-12 },
  Dens: { 'g/cm^3': 1000, 'kg/m^3': 1 },
  Field: { 'n/c': 1 },
  pct: { '%': 1, درصد: 1 },
}

/** Persian units are written with a space, a non-joiner or nothing between their words. */
const foldGaps = (name: string) => name.replace(/[\s\u200c]/g, '')

export const unitTable: ReadonlyMap<string, UnitDef> = new Map(
  Object.entries(unitsByDimension).flatMap(([dim, units]) =>
    Object.entries(units).map(([name, factor]) => [foldGaps(name), { dim, factor }] as const),
  ),
)

/** Persian names take any of these in front. With areas and volumes they would count twice or thrice. */
const prefixes = { مگا: 1e6, کیلو: 1000, سانتی: 0.01, میلی: 0.001, میکرو: 1e-6, نانو: 1e-9 }

function findUnit(text: string): UnitDef | null {
  // Phones have no raised digits, so an area is written as "m2".
  const name = foldGaps(text).replace(/([a-z])(?=\d)/gi, '$1^')
  const known = unitTable.get(name) ?? unitTable.get(name.toLowerCase())
  if (known) return known
  const [prefix, size] = Object.entries(prefixes).find(([start]) => name.startsWith(start)) ?? []
  const base = prefix && !/مربع|مکعب/.test(name) && unitTable.get(name.slice(prefix.length))
  return base && size ? { dim: base.dim, factor: base.factor * size } : null
}

interface SplitAmount {
  number: string
  unit: UnitDef | null
  /** The unit as it was written, also one that the table lacks; empty if there is none. */
  unitText: string
}

const unitCharacter = /[a-z\d°%Ωμ/^\u0600-\u06ff\u200c]/i
const unitStart = /[a-z°%Ωμ\u0600-\u06ff]/i
const numberEnd = /[\d).a-z]/i

/** In the math field a typed "5 m/s" becomes a fraction, with the number in it or before it. */
const unitFraction = /^(?:\(\()?([\d.]+)\s*(?:\(\()?([A-Za-z]{1,3})\)\/\(([A-Za-z]{1,3}(?:\^\d)?)\)\)$/

/** Takes a plain text such as "5 km/h" apart. Where no unit is recognised, the whole text is the number. */
export function splitNumberUnit(text: string): SplitAmount {
  const whole = text.trim().replace(unitFraction, '$1 $2/$3')
  const words = /^(.*\d[\d.)]*)\s*([\u0600-\u06ff][\u0600-\u06ff\u200c\s]*)$/.exec(whole)
  // Words that are no unit only say what is counted.
  if (words) return { number: words[1]!.trim(), unit: findUnit(words[2]!), unitText: words[2]!.trim() }
  const start = findUnitStart(whole)
  const unitText = whole.slice(start)
  const unit = unitText ? findUnit(unitText) : null
  return unit ? { number: whole.slice(0, start).trim(), unit, unitText } : { number: whole, unit: null, unitText: '' }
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
