// Exercises are drawn by lot, the same ones each time a book is printed.

export interface Exercise {
  task: string
  answer: string
}

type Random = (from: number, to: number) => number

export function createRandom(seed: number): Random {
  let state = seed
  return (from, to) => {
    state = (state * 48_271) % 2_147_483_647
    return from + (state % (to - from + 1))
  }
}

const gcd = (a: number, b: number): number => (b ? gcd(b, a % b) : a)
const fraction = (top: number, bottom: number) => {
  const common = gcd(top, bottom)
  return bottom === common ? `${top / common}` : `${top / common}/${bottom / common}`
}
const signed = (value: number) => (value < 0 ? `(−${-value})` : `${value}`)
const plain = (value: number) => (value < 0 ? `−${-value}` : `${value}`)

const kinds: Record<string, (random: Random) => Exercise> = {
  add: random => {
    const [a, b] = [random(11, 58), random(3, 39)]
    return { task: `${a} + ${b} =`, answer: `${a + b}` }
  },
  subtract: random => {
    const [a, b] = [random(41, 99), random(3, 39)]
    return { task: `${a} − ${b} =`, answer: `${a - b}` }
  },
  times: random => {
    const [a, b] = [random(2, 9), random(3, 9)]
    return { task: `${a} × ${b} =`, answer: `${a * b}` }
  },
  divide: random => {
    const [a, b] = [random(3, 9), random(2, 9)]
    return { task: `${a * b} ÷ ${a} =`, answer: `${b}` }
  },
  area: random => {
    const [a, b] = [random(2, 9), random(3, 12)]
    return { task: `مستطیل ${a} در ${b}: مساحت =`, answer: `${a * b}` }
  },
  fractions: random => {
    const [a, b, c, d] = [random(1, 4), random(5, 8), random(1, 3), random(4, 6)]
    return { task: `${a}/${b} + ${c}/${d} =`, answer: fraction(a * d + c * b, b * d) }
  },
  percent: random => {
    const [share, whole] = [random(1, 9) * 10, random(2, 40) * 10]
    return { task: `${share}٪ از ${whole} =`, answer: `${(share * whole) / 100}` }
  },
  decimals: random => {
    const [a, b] = [random(11, 99), random(11, 99)]
    return { task: `${a / 10} + ${b / 10} =`, answer: `${(a + b) / 10}` }
  },
  negative: random => {
    const [a, b] = [random(-12, 12), random(-12, -1)]
    return { task: `${signed(a)} + ${signed(b)} =`, answer: plain(a + b) }
  },
  equation: random => {
    const [a, x, b] = [random(2, 9), random(-6, 9), random(1, 15)]
    return { task: `${a}x + ${b} = ${plain(a * x + b)}`, answer: `x = ${plain(x)}` }
  },
  square: random => {
    const [base, power] = [random(2, 12), random(2, 3)]
    return { task: `${base}${power === 2 ? '²' : '³'} =`, answer: `${base ** power}` }
  },
  roots: random => {
    const root = random(2, 20)
    return { task: `√${root * root} =`, answer: `${root}` }
  },
  ohm: random => {
    const [current, resistance] = [random(1, 9), random(2, 20)]
    return { task: `I = ${current} A، R = ${resistance} Ω، V =`, answer: `${current * resistance} V` }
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
