import { type MathKeyboardKey, scientificKey, unitKey } from './keyboardKeys'

const mostUnits = 5

/** A Latin symbol counts where no small letter touches it. */
const symbol = (text: string, notBefore = '') => `(?<![a-z])${text}(?![a-z${notBefore}])`

/** Words or symbols of a question, the key's label, and the unit it inserts if that is written differently. */
const rules: [pattern: string, label: string, unit?: string][] = [
  [String.raw`متر\s*بر\s*ثانیه|m/s(?![\^²])`, 'm/s'],
  [String.raw`کیلومتر\s*بر\s*ساعت|km/h`, 'km/h'],
  [String.raw`متر\s*بر\s*مجذور|m/s(?:\^2|2|²)`, 'm/s²', 'm/s^2'],
  [String.raw`سانتی[\s\u200c]*متر|${symbol('cm')}`, 'cm'],
  [String.raw`میلی[\s\u200c]*متر|${symbol('mm')}`, 'mm'],
  [`کیلومتر|${symbol('km', '/')}`, 'km'],
  [String.raw`(?<!(?:سانتی|میلی|کیلو|نانو)[\s\u200c]*)متر(?!\s*بر)|${symbol('m', '/^')}`, 'm'],
  [`کیلوگرم|${symbol('kg')}`, 'kg'],
  [String.raw`(?<!(?:کیلو|میلی)[\s\u200c]*)گرم(?!\s*بر)|${symbol('g', '/')}`, 'g'],
  [`ثانیه|${symbol('s')}`, 's'],
  [`دقیقه|${symbol('min')}`, 'min'],
  [`ساعت|${symbol('h')}`, 'h'],
  [`نیوتون|${symbol('N')}`, 'N'],
  [`ژول|${symbol('J')}`, 'J'],
  [`وات|${symbol('W')}`, 'W'],
  [`مول|${symbol('mol')}`, 'mol'],
  [String.raw`میلی[\s\u200c]*لیتر|${symbol('mL')}`, 'mL'],
  [String.raw`(?<!میلی[\s\u200c]*)لیتر|${symbol('L')}`, 'L'],
  ['میکروکولن|μC', 'μC', '\\mu C'],
  [`ولت|${symbol('V')}`, 'V'],
  [`آمپر|${symbol('A')}`, 'A'],
  ['اهم|Ω', 'Ω', '\\Omega'],
  [`پاسکال|${symbol('Pa')}`, 'Pa'],
  ['درصد|%', '٪', '\\%'],
]
const patterns = rules.map(([pattern]) => new RegExp(pattern))

const powerOfTen = /10\^|(?:×|\\times)\s*10|میکرو|نانو|میلیون|میلیارد|e-\d/

/** The keys of the units that the question speaks of, and one for powers of ten if it has some. */
export function unitHints(question: string): MathKeyboardKey[] {
  const text = question.replace(/\$[^$]*\$/g, formula => formula.replace(/\\(?:mathrm|text)\s*\{([^{}]*)\}/g, '$1'))
  const units = rules.filter((_, i) => patterns[i]!.test(text)).slice(0, mostUnits)
  const keys = units.map(([, label, unit]) => unitKey(label, unit))
  if (powerOfTen.test(text)) keys.push(scientificKey)
  return keys.map(key => ({ ...key, class: `${key.class} vm-k-hint` }))
}
