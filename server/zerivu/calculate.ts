import { toPersianDigits } from '@/core/format/persian'
import { subjectOf } from '../library/subject'

const operations: [sign: string, words: RegExp, apply: (a: number, b: number) => number][] = [
  ['×', /ضرب ?در|ضربدر|[×*]/, (a, b) => a * b],
  ['÷', /تقسیم بر|[÷/]/, (a, b) => a / b],
  ['+', /به ?علاوه|بعلاوه|\+/, (a, b) => a + b],
  ['−', /منهای|[-−]/, (a, b) => a - b],
  ['به توان', /به توان|\^/, (a, b) => a ** b],
  ['٪ از', /درصد( از)?/, (a, b) => (a * b) / 100],
]

const roundOff = (result: number) => Number(result.toFixed(2))
const inBrackets = (number = '') => (Number(number) < 0 ? `(${number})` : number)

/**
 * Only a sum of two numbers, such as «۷ ضربدر ۸ چند میشه», and an equation such as 5x + 3 = 18 are simple enough. Either must be
 * whole: the end of a longer one, or the 1/2 of some formula, has another result or none.
 */
export function calculate(sum: string): string | undefined {
  const [, factor, sign, added, total] =
    /(?<![\w^²³.,/*+-] ?)(\d*)x ?([-+]) ?(\d+) ?= ?(-?\d+)(?! ?[\w.,/*^+-])/.exec(sum) ?? []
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
  const bare = signed.replace(/(\d+)-(?= +[^\s\d]| *$)/g, '-$1')
  const [, before, a, words = '', b, after] = /^(\D*?)(-?\d+) ?([^\d]+?) ?(-?\d+)([^\d+×*÷/=^]*)$/.exec(bare) ?? []
  const isAsked = /چند|چقد|حساب|حاصل|جواب/.test(sum) || !subjectOf(`${before} ${after}`).length
  const [name, , apply] = operations.find(([, known]) => known.exec(words)?.[0] === words) ?? []
  if (!apply || !isAsked || /[a-z]/i.test(sum)) return undefined
  const result = apply(Number(a), Number(b))
  if (!(Math.abs(result) < 1e15)) return undefined
  if (name === 'به توان' && Number(b) < 0)
    return `$${inBrackets(a)}^{${b}} = \\frac{1}{${apply(Number(a), -Number(b))}}$`
  return toPersianDigits(`${a} ${name} ${inBrackets(b)} = ${roundOff(result)}`)
}
