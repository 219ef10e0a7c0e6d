interface Rule {
  written: RegExp
  meant: string
  /** True if nothing else can be meant. */
  isSure?: boolean
}

/** A phone has neither raised digits nor fractions, so what a student types there may mean more than it says. */
const rules: Rule[] = [
  // "1.6×10-19"
  { written: /(\*\s*10|(?<![\d.])10(?=\s*-))\s*(-?[1-9]\d?)(?![\d.a-z])/gi, meant: '$1^($2)', isSure: true },
  // An angle without a unit, as in sin 30. A number with π is in radians.
  { written: /(sin|cos|tan|cot)\s*\(?(\d+)\s*°?\)?(?![\d.a-z^*/(])/gi, meant: '$1($2*pi/180)', isSure: true },
  { written: /(?<=\d),(?=\d)/g, meant: '.', isSure: true },
  // Nobody divides beside a power of ten: 1/6×10^-19 is 1.6×10^-19.
  { written: /(\d)\/(\d+)(?=\*10\^)/g, meant: '$1.$2', isSure: true },
  // The charge of an ion may be given in elementary charges.
  { written: /(?<=\d)e$/, meant: '' },
  { written: /(?<![\d.])10(\d)(?![\d.])/g, meant: '10^$1' },
  { written: /\.(?=10\s*\^)/, meant: '*' },
  { written: /([a-z]) ?(\d+)/gi, meant: '$1^($2)', isSure: true },
  { written: /([a-z])(-\d+)/gi, meant: '$1^($2)' },
  // 2e+3 is 2000, and in a formula also 2·e + 3.
  { written: /(\d)e(?=[-+]\d)/g, meant: '$1*e' },
  // "12 500" and "12.500" for twelve thousand five hundred. "2.375" may be a decimal.
  { written: /(?<![\d.])([1-9]\d{0,2})(?: (?=\d{3}(?!\d))|\.(?=\d\d0(?!\d)))/g, meant: '$1', isSure: true },
  { written: /(?<![\d.])([1-9]\d{0,2})[./](?=\d{3}(?!\d))/g, meant: '$1' },
  // On one line a fraction, a root and a power don't show how far they reach: x+1/x-1, 1/2x, sin x/2, √x+1, e^2x
  { written: /([^/=:]+)\/([^/]+)$/, meant: '($1)/($2)' },
  { written: /\/(\d+[a-z])/gi, meant: '/($1)' },
  { written: /(sin|cos|tan|cot|ln|log)\s*([a-z\d]+\/[a-z\d]+)/gi, meant: '$1($2)' },
  { written: /sqrt\((\w+)\)([^/]+)$/, meant: 'sqrt($1$2)' },
  { written: /\^(\d+\/\d+|\d+\*?[a-z])/gi, meant: '^($1)' },
  // "3-4" for the two values 3 and 4
  { written: /(?<=\d)\s*[-./]\s*(?=\d)/g, meant: ',' },
]

/** No longer answer is a number or a formula. */
const longestFormula = 80
const mostReadings = 100

const decimalSlash = /(\d)\s*\/\s*(\d)/g
export const slashToPoint = (text: string) => text.replace(decimalSlash, '$1.$2')

interface Reading {
  text: string
  isSure: boolean
}

/**
 * Returns what a plain text may mean, first of all what it says. In Persian digits a slash is the decimal point. In others
 * it may be, unless the answer is just a fraction.
 */
export function readingsOf(text: string, hasPersianSlash: boolean): Reading[] {
  const readings = new Map([[text, true]])
  const decimal: Rule = { written: decimalSlash, meant: '$1.$2', isSure: hasPersianSlash }
  const isFraction = !hasPersianSlash && /^\s*\d+\/\d+\s*$/.test(text)
  const all = [...(isFraction ? [] : [decimal]), ...(text.length > longestFormula ? [] : rules)]
  for (const { written, meant, isSure = false } of all) {
    if (readings.size > mostReadings) break
    for (const [reading, wasSure] of [...readings]) {
      const other = reading.replace(written, meant)
      if (!readings.get(other)) readings.set(other, wasSure && isSure)
    }
  }
  return Array.from(readings, ([reading, isSure]) => ({ text: reading, isSure }))
}
