import { toPersianDigits } from '@/core/format/persian'
import type { Random } from '../../server/core/random'

// Exercises are drawn by lot, the same ones each time a book is printed.

/** All three may hold LaTeX between dollar signs. */
interface Exercise {
  task: string
  answer: string
  /** How the answer is reached. */
  working: string
}

const gcd = (a: number, b: number): number => (b ? gcd(b, a % b) : a)
const over = (top: number | string, bottom: number | string) => `\\frac{${top}}{${bottom}}`
const fraction = (top: number, bottom: number) => {
  const common = gcd(top, bottom)
  return bottom === common ? `${top / common}` : over(top / common, bottom / common)
}
const signed = (value: number) => (value < 0 ? `(${value})` : `${value}`)
const measured = (value: number, unit: string) => `${value}\\,\\mathrm{${unit}}`

/** An exercise in words, with the calculation that solves it. Digits outside its formulas become Persian. */
const worded = (task: string, calculation: string, answer: number | string): Exercise => ({
  task: task.replace(/\$[^$]*\$|\d+/g, part => (part.startsWith('$') ? part : toPersianDigits(part))),
  answer: `$${answer}$`,
  working: `$${calculation} = ${answer}$`,
})
const sum = (calculation: string, answer: number | string) => worded(`$${calculation} = ?$`, calculation, answer)

const kinds: Record<string, (random: Random) => Exercise> = {
  tens: random => {
    const [tens, ones] = [random(2, 9), random(1, 9)]
    return worded(`${tens} ده‌تایی و ${ones} یکی چند است؟`, `${tens * 10} + ${ones}`, tens * 10 + ones)
  },
  oneOrTenMore: random => {
    const [start, step] = [random(11, 89), random(0, 1) ? 10 : 1]
    return sum(`${start} + ${step}`, start + step)
  },
  add: random => {
    const [a, b] = [random(11, 58), random(3, 39)]
    return sum(`${a} + ${b}`, a + b)
  },
  times: random => {
    const [a, b] = [random(2, 9), random(3, 9)]
    return sum(`${a} \\times ${b}`, a * b)
  },
  swap: random => {
    const [a, b] = [random(2, 5), random(6, 9)]
    return sum(`${a} \\times ${b} = ${b} \\times ${a}`, a * b)
  },
  divide: random => {
    const [a, b] = [random(3, 9), random(2, 9)]
    return sum(`${a * b} \\div ${a}`, b)
  },
  remainder: random => {
    const [people, each] = [random(4, 9), random(2, 9)]
    const left = random(1, people - 1)
    const all = people * each + left
    return worded(`باقی‌ماندهٔ ${all} بر ${people} چند است؟`, `${all} - ${people} \\times ${each}`, left)
  },
  perimeter: random => {
    const [a, b] = [random(2, 6), random(7, 12)]
    return worded(`محیط مستطیل ${a} در ${b} چند است؟`, `${a} + ${b} + ${a} + ${b}`, 2 * (a + b))
  },
  fractions: random => {
    const [a, b, c, d] = [random(1, 4), random(5, 8), random(1, 3), random(4, 6)]
    return sum(`${over(a, b)} + ${over(c, d)}`, fraction(a * d + c * b, b * d))
  },
  partOf: random => {
    const [top, bottom, group] = [random(2, 4), random(0, 1) ? 5 : 7, random(2, 9)]
    const whole = bottom * group
    return worded(`$${over(top, bottom)}$ از ${whole} چند است؟`, `${whole} \\div ${bottom} \\times ${top}`, top * group)
  },
  percent: random => {
    const [share, whole] = [random(1, 9) * 10, random(2, 40) * 10]
    return worded(`${share} درصد ${whole} چند است؟`, `${over(share, 100)} \\times ${whole}`, (share * whole) / 100)
  },
  timesTen: random => {
    const [hundredths, factor] = [random(101, 999), random(0, 1) ? 10 : 100]
    return sum(`${hundredths / 100} \\times ${factor}`, (hundredths * factor) / 100)
  },
  negative: random => {
    const [a, b] = [random(-12, 12), random(-12, -1)]
    return sum(`${signed(a)} + ${signed(b)}`, a + b)
  },
  minusNegative: random => {
    const [a, b] = [random(-12, 12), random(-12, -1)]
    return sum(`${signed(a)} - ${signed(b)}`, a - b)
  },
  equation: random => {
    const [a, x, b] = [random(2, 9), random(-6, 9), random(1, 15)]
    return worded(`اگر $${a}x + ${b} = ${a * x + b}$ باشد، $x$ چند است؟`, `x = ${over(`${a * x + b} - ${b}`, a)}`, x)
  },
  square: random => {
    const [base, power] = [random(2, 12), random(2, 3)]
    return sum(`${base}^${power}`, base ** power)
  },
  negativePower: random => {
    const [base, power] = [random(2, 6), random(1, 3)]
    return sum(`${base}^{-${power}}`, over(1, base ** power))
  },
  roots: random => {
    const root = random(2, 20)
    return sum(`\\sqrt{${root * root}}`, root)
  },
  slope: random => {
    const [start, slope, x] = [random(0, 5), random(2, 9), random(2, 5)]
    const end = start + slope * x
    return worded(`شیب خط گذرنده از $(0, ${start})$ و $(${x}, ${end})$ چند است؟`, over(`${end} - ${start}`, x), slope)
  },
  functionValue: random => {
    const [a, b, x] = [random(2, 9), random(1, 9), random(2, 9)]
    return worded(`اگر $f(x) = ${a}x + ${b}$ باشد، $f(${x})$ چند است؟`, `${a} \\times ${x} + ${b}`, a * x + b)
  },
  inverse: random => {
    const [a, b, x] = [random(2, 9), random(1, 9), random(2, 9)]
    const y = a * x + b
    return worded(`اگر $f(x) = ${a}x + ${b}$ باشد، $f^{-1}(${y})$ چند است؟`, over(`${y} - ${b}`, a), x)
  },
  logarithm: random => {
    const [base, power] = [random(2, 5), random(1, 5)]
    return sum(`\\log_{${base}} ${base ** power}`, power)
  },
  derivative: random => {
    const [a, x] = [random(2, 6), random(1, 6)]
    return worded(`مشتق $${a}x^2$ در $x = ${x}$ چند است؟`, `2 \\times ${a} \\times ${x}`, 2 * a * x)
  },
  maximum: random => {
    const x = random(2, 15)
    return worded(`$${2 * x}x - x^2$ در کدام $x$ بیشینه است؟`, `x = ${over(2 * x, 2)}`, x)
  },
  density: random => {
    const [density, volume] = [random(2, 9), random(1, 6) * 5]
    const task = `جسمی ${density * volume} گرمی ${volume} سانتی‌متر مکعب حجم دارد. چگالی آن چقدر است؟`
    return worded(task, `${density * volume} \\div ${volume}`, measured(density, 'g/cm^3'))
  },
  work: random => {
    const [force, way] = [random(2, 12) * 5, random(2, 9)]
    const task = `نیروی ${force} نیوتونی جعبه‌ای را ${way} متر جلو می‌برد. کار آن چقدر است؟`
    return worded(task, `${force} \\times ${way}`, measured(force * way, 'J'))
  },
  ohm: random => {
    const [current, resistance] = [random(1, 9), random(2, 20)]
    const task = `از مقاومت $${resistance}\\,\\Omega$ جریان $${measured(current, 'A')}$ می‌گذرد. ولتاژ آن چقدر است؟`
    return worded(task, `V = IR = ${current} \\times ${resistance}`, measured(current * resistance, 'V'))
  },
  power: random => {
    const [voltage, current] = [random(1, 8) * 3, random(2, 9)]
    const task = `موتوری با $${measured(voltage, 'V')}$ جریان $${measured(current, 'A')}$ می‌کشد. توان آن چقدر است؟`
    return worded(task, `P = VI = ${voltage} \\times ${current}`, measured(voltage * current, 'W'))
  },
  transformer: random => {
    const [voltage, ratio] = [random(2, 12) * 5, random(2, 9)]
    const task = `مبدلی با 100 دور در ورودی و ${ratio * 100} دور در خروجی، از $${measured(voltage, 'V')}$ چه ولتاژی می‌سازد؟`
    return worded(task, `${voltage} \\times ${over(ratio * 100, 100)}`, measured(voltage * ratio, 'V'))
  },
}

export function drawExercises(kind: string, count: number, random: Random): Exercise[] {
  const draw = kinds[kind]
  if (!draw) throw new Error(`There are no exercises called ${kind}`)
  const drawn = new Map<string, Exercise>()
  for (let tries = 0; drawn.size < count; tries++) {
    if (tries > 5000) throw new Error(`There are no ${count} different exercises called ${kind}`)
    const exercise = draw(random)
    drawn.set(exercise.task, exercise)
  }
  return [...drawn.values()]
}
