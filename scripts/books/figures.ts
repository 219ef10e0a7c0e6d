import { bars, bump, curves, label } from './charts'
import { arrow, circle, type Drawings, pointer, times } from './figureParts'
import { natureFigures } from './natureFigures'
import { physicsFigures } from './physicsFigures'

/** A chromosome: two copies joined at the waist. */
const pair = (x: number, y: number, kind: string) =>
  `<path d="M${x - 6} ${y - 13}Q${x + 2} ${y} ${x - 6} ${y + 13}M${x + 6} ${y - 13}Q${x - 2} ${y} ${x + 6} ${y + 13}" class="rope ${kind}"/>`
const copy = (x: number, y: number, bend: number, kind: string) =>
  `<path d="M${x} ${y - 12}Q${x + bend} ${y} ${x} ${y + 12}" class="rope ${kind}"/>`

const drawings: Drawings = {
  ...natureFigures,
  ...physicsFigures,
  neuron: () => `
    <path d="M88 92Q60 70 34 78M88 96Q56 100 22 112M92 104Q72 132 44 150M96 84Q92 54 70 34M60 74Q48 58 36 54M70 130Q72 148 62 164" class="branch"/>
    <path d="M120 96H330M330 96Q352 74 372 70M330 96Q356 96 378 100M330 96Q350 116 370 132" class="branch"/>
    ${times(5, index => `<rect x="${146 + index * 36}" y="87" width="30" height="18" rx="9" class="light"/>`)}
    ${[
      [374, 69],
      [380, 100],
      [372, 133],
    ]
      .map(([x = 0, y = 0]) => circle(x, y, 6, 'fill'))
      .join('')}
    ${circle(104, 96, 28, 'fill')}${circle(104, 96, 10, 'light')}
    ${label(52, 192, 'دندریت')}${label(116, 150, 'جسم یاخته')}${label(236, 66, 'میلین')}${label(236, 134, 'آکسون')}${label(348, 170, 'پایانه')}
    ${arrow('M170 160H290')}`,
  synapse: () => `
    <path d="M60 0V40Q60 96 132 96H268Q340 96 340 40V0Z" class="tint"/>
    <path d="M40 210V160Q40 134 70 134H330Q360 134 360 160V210Z" class="fill"/>
    ${[
      [120, 40],
      [168, 26],
      [220, 44],
      [272, 30],
      [150, 70],
      [246, 72],
    ]
      .map(
        ([x = 0, y = 0]) =>
          circle(x, y, 15, 'light') +
          times(4, i => circle(x - 5 + (i % 2) * 9, y - 4 + Math.floor(i / 2) * 9, 2.4, 'fill')),
      )
      .join('')}
    ${times(13, index => circle(120 + index * 13, 106 + ((index * 7) % 18), 2.8, 'fill'))}
    ${times(7, index => `<path d="M${104 + index * 32} 126v10m-6 -16q0 7 6 7t6 -7" class="receptor"/>`)}
    ${label(372, 58, 'کیسه', 'class="small"')}${label(372, 118, 'شکاف', 'class="small"')}${label(200, 184, 'یاختهٔ بعدی', 'class="pale"')}`,
  eye: () => `
    <path d="M292 58A92 92 0 1 0 292 152" class="ball"/>
    <path d="M292 58Q336 105 292 152" class="ball"/>
    <path d="M290 62V88M290 122V148" class="iris"/>
    <ellipse cx="270" cy="105" rx="13" ry="28" class="light"/>
    <path d="M144 60A80 80 0 0 0 144 150" class="rope fillrope"/>
    <path d="M130 122Q96 128 62 150" class="nerve"/>
    <path d="M396 74L270 96L136 124M396 136L270 114L136 86" class="ray"/>
    ${label(336, 44, 'قرنیه')}${pointer(326, 50, 314, 92)}${label(226, 62, 'عدسی')}${pointer(240, 66, 262, 84)}
    ${label(96, 66, 'شبکیه')}${pointer(112, 70, 131, 82)}${label(66, 178, 'عصب بینایی')}${label(330, 184, 'مردمک')}${pointer(318, 172, 292, 108)}`,
  bone: () => `
    <path d="M70 62Q40 38 26 68Q10 86 30 104Q10 124 28 142Q44 170 72 146Q90 130 120 130H280Q310 130 328 146Q356 170 372 142Q390 124 370 104Q390 86 374 68Q360 38 330 62Q310 78 280 78H120Q90 78 70 62Z" class="fill"/>
    <path d="M130 92H270V116H130Z" class="light"/>
    ${times(26, index => circle(38 + ((index * 17) % 62), 72 + ((index * 29) % 66), 4 + (index % 3), 'light'))}
    ${times(26, index => circle(302 + ((index * 17) % 62), 72 + ((index * 29) % 66), 4 + (index % 3), 'light'))}
    ${label(70, 192, 'بافت اسفنجی')}${pointer(70, 178, 62, 124)}${label(200, 192, 'بافت فشرده')}${pointer(200, 178, 200, 124)}
    ${label(200, 50, 'مغز استخوان')}${pointer(200, 56, 200, 100)}`,
  sarcomere: () =>
    [0, 1]
      .map(row => {
        const [y, half] = [56 + row * 96, row ? 104 : 150]
        return `${times(4, i => `<path d="M${200 - half} ${y - 27 + i * 18}h84M${200 + half} ${y - 27 + i * 18}h-84" class="actin"/>`)}
      ${times(3, i => `<rect x="130" y="${y - 21 + i * 18}" width="140" height="6" rx="3" class="fill"/>`)}
      <path d="M${200 - half} ${y - 34}v68M${200 + half} ${y - 34}v68" class="wall"/>`
      })
      .join('') +
    label(374, 60, 'رها', 'class="small"') +
    label(342, 156, 'منقبض', 'class="small"'),
  feedback: () => `
    ${[
      [200, 32, 'هیپوفیز'],
      [324, 158, 'تیروئید'],
      [76, 158, 'هورمون در خون'],
    ]
      .map(
        ([x, y, name]) =>
          `<rect x="${Number(x) - 62}" y="${Number(y) - 20}" width="124" height="40" rx="20" class="fill"/>${label(Number(x), Number(y) + 5, String(name), 'class="pale"')}`,
      )
      .join('')}
    ${arrow('M266 36Q322 52 326 128')}${arrow('M256 162H148')}${arrow('M76 132Q82 56 130 36')}
    ${label(338, 74, 'بساز')}${label(60, 74, 'بس است')}`,
  phagocyte: () => {
    const microbe = (x: number) => `<rect x="${x - 14}" y="90" width="28" height="15" rx="7.5" class="fill"/>`
    const cell = (x: number) => `${circle(x, 98, 48, 'tint')}${circle(x + 20, 82, 13, 'light')}`
    return `${cell(340)}${microbe(266)}
    ${cell(200)}${circle(158, 98, 25, 'hole')}${microbe(160)}
    ${cell(66)}${times(7, i => circle(38 + (i % 4) * 12, 98 + Math.floor(i / 4) * 14, 3.6, 'fill'))}
    ${label(324, 180, 'پیدا کردن')}${label(196, 180, 'در میان گرفتن')}${label(66, 180, 'شکستن')}`
  },
  herd: () =>
    [0, 1]
      .map(side =>
        times(25, index => {
          const [x, y] = [52 + side * 206 + (index % 5) * 24, 26 + Math.floor(index / 5) * 30]
          const ill = side ? [12, 13, 7, 8, 17, 11, 16, 6, 18] : [12]
          const safe = side ? index % 8 === 0 : index % 7 !== 3 && index !== 12
          const kind = ill.includes(index) ? 'ill' : safe ? 'fill' : 'tint'
          return `${circle(x, y, 6, kind)}<path d="M${x - 8} ${y + 18}q0 -10 8 -10t8 10z" class="${kind}"/>`
        }),
      )
      .join('') +
    label(100, 196, 'بیشتر ایمن') +
    label(306, 196, 'کمی ایمن'),
  dna: () => {
    const wave = (x: number, turn: number) => 100 + Math.sin((x / 400) * Math.PI * 4 + turn) * 56
    const strand = (turn: number) =>
      `M${Array.from({ length: 73 }, (_, i) => `${20 + i * 5} ${wave(20 + i * 5, turn).toFixed(1)}`).join('L')}`
    return `${times(24, index => {
      const x = 27 + index * 15
      const [top, bottom] = [wave(x, 0), wave(x, Math.PI)]
      const middle = (top + bottom) / 2
      return `<path d="M${x} ${top.toFixed(1)}V${middle.toFixed(1)}" class="rung"/><path d="M${x} ${middle.toFixed(1)}V${bottom.toFixed(1)}" class="rung other"/>`
    })}<path d="${strand(0)}" class="strand"/><path d="${strand(Math.PI)}" class="strand soft"/>
    ${label(112, 196, 'آ ت')}${label(288, 196, 'گ س')}`
  },
  mitosis: () => {
    const cell = (x: number) => circle(x, 92, 44, 'tint')
    return `
    ${cell(350)}${pair(338, 84, 'fillrope')}${pair(362, 100, 'lightrope')}
    ${cell(250)}<path d="M250 52V132" class="thin"/>${pair(250, 74, 'fillrope')}${pair(250, 110, 'lightrope')}
    ${cell(150)}${copy(134, 74, 12, 'fillrope')}${copy(134, 108, 12, 'lightrope')}${copy(166, 74, -12, 'fillrope')}${copy(166, 108, -12, 'lightrope')}
    ${circle(30, 92, 27, 'tint')}${circle(76, 92, 27, 'tint')}${copy(25, 92, 8, 'fillrope')}${copy(38, 92, 8, 'lightrope')}${copy(70, 92, 8, 'fillrope')}${copy(83, 92, 8, 'lightrope')}
    ${label(350, 164, 'جمع شدن')}${label(250, 164, 'صف کشیدن')}${label(150, 164, 'جدا شدن')}${label(53, 164, 'دو هسته')}`
  },
  potential: () =>
    curves(
      'زمان، هزارم ثانیه',
      'ولتاژ غشا',
      ['0', '1', '2', '3', '4'],
      [
        {
          at: x => 0.2 + 0.75 * bump(x, 0.38, 0.08) - 0.13 * bump(x, 0.58, 0.1),
          label: 'سدیم تو می‌آید',
          labelAt: [0.16, 0.72],
        },
      ],
    ),
  forgetting: () =>
    curves(
      'روز',
      'آنچه یادت مانده',
      ['0', '2', '4', '6', '8'],
      [
        { at: x => 0.12 + 0.84 * Math.exp(-5 * x), soft: true, label: 'بی‌مرور', labelAt: [0.82, 0.2] },
        {
          at: x => {
            const start = x < 0.15 ? 0 : x < 0.4 ? 0.15 : 0.4
            return 0.96 - (x - start) * { 0: 2.6, 0.15: 1.3, 0.4: 0.4 }[start]!
          },
          label: 'با دو مرور',
          labelAt: [0.82, 0.62],
        },
      ],
    ),
  hearing: () =>
    curves(
      'زمان',
      'فشار هوا',
      [],
      [
        { at: x => 0.74 + 0.2 * Math.sin(x * Math.PI * 18), label: 'زیر', labelAt: [0.95, 0.98] },
        { at: x => 0.26 + 0.2 * Math.sin(x * Math.PI * 6), soft: true, label: 'بم', labelAt: [0.95, 0.47] },
      ],
    ),
  touch: () =>
    bars('میلی‌متر', [
      ['نوک انگشت', 2],
      ['لب', 5],
      ['کف دست', 10],
      ['ساعد', 38],
      ['کمر', 40],
    ]),
  outbreak: () =>
    bars('از هر صد نفر', [
      ['برنج', 42],
      ['کباب', 39],
      ['سالاد', 80],
      ['نوشابه', 44],
    ]),
  lighttime: () =>
    bars('دقیقه', [
      ['عطارد', 3],
      ['زهره', 6],
      ['زمین', 8],
      ['مریخ', 13],
      ['مشتری', 43],
      ['زحل', 79],
    ]),
  heartbeat: () =>
    curves(
      'دقیقه',
      'ضربان در دقیقه',
      ['0', '2', '4', '6', '8', '10'],
      [
        {
          at: x =>
            x < 0.2
              ? 0.2
              : x < 0.5
                ? 0.2 + 0.7 * (1 - Math.exp(-(x - 0.2) * 14))
                : 0.2 + 0.69 * Math.exp(-(x - 0.5) * 6),
          label: 'دویدن',
          labelAt: [0.36, 0.5],
        },
      ],
    ),
  glucose: () =>
    curves(
      'ساعت پس از صبحانه',
      'مقدار در خون',
      ['0', '1', '2', '3', '4'],
      [
        { at: x => 0.3 + 0.56 * bump(x, 0.22, 0.15), label: 'قند', labelAt: [0.16, 0.93] },
        { at: x => 0.08 + 0.5 * bump(x, 0.36, 0.17), soft: true, label: 'انسولین', labelAt: [0.62, 0.4] },
      ],
    ),
  bodyclock: () =>
    curves(
      'ساعت',
      'کم تا زیاد',
      ['18', '22', '2', '6', '10', '14', '18'],
      [
        { at: x => 0.1 + 0.8 * bump(x, 0.36, 0.15), label: 'ملاتونین', labelAt: [0.36, 0.95] },
        { at: x => 0.5 + 0.25 * Math.cos((x - 0) * Math.PI * 2), soft: true, label: 'دما', labelAt: [0.9, 0.82] },
      ],
    ),
  immunity: () =>
    curves(
      'روز',
      'پادتن در خون',
      ['0', '15', '30', '45', '60'],
      [
        {
          at: x => {
            const second = x < 0.5 ? 0 : 0.88 * (1 - Math.exp((0.5 - x) * 22)) * Math.exp((0.5 - x) * 0.7)
            return 0.04 + 0.26 * bump(x, 0.25, 0.1) + second
          },
          label: 'دیدار اول',
          labelAt: [0.25, 0.37],
        },
      ],
    ) + label(176, 42, 'دیدار دوم', 'class="name"'),
  healing: () =>
    curves(
      'روز',
      'اندازهٔ زخم',
      ['0', '4', '7', '11', '14'],
      [
        {
          at: x => 0.05 + 0.88 / (1 + Math.exp((x - 0.42) * 11)),
          label: 'یاخته‌ها به هم می‌رسند',
          labelAt: [0.76, 0.36],
        },
      ],
    ),
}

export function drawFigure(name: string): string {
  const draw = drawings[name]
  if (!draw) throw new Error(`There is no figure called ${name}`)
  const tip =
    '<marker id="tip" viewBox="0 0 8 8" refX="6" refY="4" markerWidth="7" markerHeight="7" orient="auto"><path d="M0 0L8 4L0 8Z"/></marker>'
  return `<svg viewBox="0 0 400 210"><defs>${tip}</defs>${draw()}</svg>`
}
