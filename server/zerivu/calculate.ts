import { toPersianDigits } from '@/core/format/persian'

const operations: [sign: string, words: RegExp, apply: (a: number, b: number) => number][] = [
  ['×', /ضرب ?در|ضربدر|[×*]/, (a, b) => a * b],
  ['÷', /تقسیم بر|[÷/]/, (a, b) => a / b],
  ['+', /به ?علاوه|بعلاوه|\+/, (a, b) => a + b],
  ['−', /منهای|[-−]/, (a, b) => a - b],
  ['به توان', /به توان|\^/, (a, b) => (b < 0 ? NaN : a ** b)],
  ['٪ از', /درصد( از)?/, (a, b) => (a * b) / 100],
]

const roundOff = (result: number) => Number(result.toFixed(2))

/** Only a sum of two numbers, such as «۷ ضربدر ۸ چند میشه», and an equation such as 5x + 3 = 18 are simple enough. */
export function calculate(sum: string): string | undefined {
  const [, factor, sign, added, total] = /(?<![\w^])(\d*)x ?([-+]) ?(\d+) ?= ?(-?\d+)(?!\w)/.exec(sum) ?? []
  if (added) {
    const result = (Number(total) - Number(`${sign}${added}`)) / Number(factor || 1)
    return `$x = \\frac{${total} ${sign === '+' ? '-' : '+'} ${added}}{${factor || 1}} = ${roundOff(result)}$`
  }
  // Only a whole root is exact.
  const [, square] = /^\D*(?:جذر|رادیکال) (\d+)\D*$/.exec(sum) ?? []
  const root = Math.sqrt(Number(square))
  if (Number.isInteger(root)) return `$\\sqrt{${square}} = ${root}$`
  // «منفی ۷», «(-7)» and «۷-» are the same number.
  const signed = sum.replace(/\((-?\d+)\)/g, '$1').replace(/منفی (?=\d)/g, '-')
  const bare = signed.replace(/^([^\d-]*)(\d+)-(?= +[-+×*÷/])/, '$1-$2')
  const [, a, words = '', b] = /^\D*?(-?\d+) ?([^\d]+?) ?(-?\d+)[^\d+×*÷/=^]*$/.exec(bare) ?? []
  const [name, , apply] = operations.find(([, known]) => known.exec(words)?.[0] === words) ?? []
  if (!apply || /[a-z]/i.test(sum)) return undefined
  const result = apply(Number(a), Number(b))
  if (!(Math.abs(result) < 1e15)) return undefined
  const second = Number(b) < 0 ? `(${b})` : b
  return toPersianDigits(`${a} ${name} ${second} = ${roundOff(result)}`)
}
