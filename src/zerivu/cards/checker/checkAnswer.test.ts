/*
 * Runs answer keys and answers through the checker itself, with nothing mocked, and compares the
 * verdicts. A table pairs each key with answers grouped by the verdict they must get, and a loop
 * turns each group of rows into one test. Those rows use parseAnswerKey and judgeAnswer, so they
 * see the key alone, while the trap test goes through checkAnswer, which also searches the known
 * mistakes. The last test asks of awkward texts only that they come back, and in time. The tests
 * share no changing state, so their order doesn't matter.
 */
import { expect, test } from 'vitest'
import { checkAnswer, judgeAnswer, parseAnswerKey } from './checkAnswer'
import type { Verdict } from './verdict'

/**
 * The key must not be blank: parseAnswerKey would return null for it, and judgeAnswer would throw
 * on reading its kind. Traps play no part here, so a row shows what the key can tell without help.
 */
const judge = (key: string, answer: string) => judgeAnswer(parseAnswerKey(key)!, answer)

/** The key, and what is said of some answers to it. */
const cases: Record<string, [key: string, answers: Partial<Record<Verdict, string[]>>][]> = {
  numbers: [
    ['12', { right: ['۱۲', '12.1', '$12$', 'x = 12', 'جواب: ۱۲', '12 تا', '$\\frac{24}{2}$'], wrong: ['12.2', 'x+1'] }],
    ['0', { right: ['0', '$\\sin(\\pi)$'], wrong: ['0.001'] }],
    [
      '2.5',
      {
        right: ['۲/۵', '۲٫۵', '2,5', '$\\frac52$', '2 1/2', '$2\\frac{1}{2}$', '2½', '٢/٥'],
        wrong: ['2/5'],
      },
    ],
    ['0/5', { right: ['0.5', '۰/۵', '1/2'] }],
    ['۲/۵', { right: ['۲/۵', '2/5'], unreadable: ['2.5'], wrong: ['3'] }],
    [
      '4',
      { right: ['$\\frac{۱۲}{3}$', '$\\sqrt{16}$', '$\\sqrt[3]{64}$', '2^2'], unreadable: ['$\\frac{}{}$', '4 4'] },
    ],
    ['12500', { right: ['12,500', '۱۲٬۵۰۰', '$12\\,500$'], wrong: ['12,900'] }],
    ['-12', { right: ['منفی ۱۲', '−12'], wrong: ['12'] }],
    ['98', { right: ['$7^22$'] }],
    ['1024', { right: ['2^10', '$2^{10}$'] }],
    ['720', { right: ['720'], unreadable: ['715'], wrong: ['700'] }],
    ['1357', { unreadable: ['1350'], wrong: ['1257'] }],
    ['2000000', { wrong: ['3000000', '2 تا'] }],
    [
      '1.6×10^{-19}',
      { right: ['$1.6\\times10^{-19}$', '1.6e-19', '1.6×10⁻¹⁹'], wrong: ['3.2e-19', '$9.1\\times10^{-31}$'] },
    ],
    ['0.5', { right: ['1/2', '$\\sin(30)$', 'sin 30°', '4÷8 = 0.5'], unreadable: ['sin 60', '3+1 = 0.6'] }],
    ['5', { unreadable: ['5x', 'approx 5', '500 cm'], wrong: ['x', '2x+3', '600 s'] }],
  ],
  'numbers typed on a phone': [
    [
      '6.02×10^{23}',
      {
        right: ['6.02 E23', '6.02e23', '6/02×10^23', '۶/۰۲×۱۰^۲۳', '٦٫٠٢ × ١٠²³', '6.02x10^23', '۶/۰۲×۱۰۲۳'],
        wrong: ['6.02×10^22', '6.02 E22', '6.02'],
      },
    ],
    [
      '1.6×10^{-19}',
      { right: ['1.6×10-19', '۱/۶*۱۰-۱۹', '1/6×10^-19'], unreadable: ['1.6.10^-19'], wrong: ['1.6×10-18'] },
    ],
    ['10^8', { unreadable: ['108'], wrong: ['107'] }],
    ['12500', { right: ['12.500', '۱۲/۵۰۰', '12 500'], wrong: ['12.900'] }],
    ['2375', { unreadable: ['2.375'], wrong: ['0.375'] }],
    ['۵ میلیون', { right: ['5000000'], wrong: ['5'] }],
    ['-12', { right: ['منهای ۱۲', 'ـ۱۲', '\u200f-12', '۱۲-'] }],
    ['$\\sqrt{2}$', { right: ['رادیکال ۲', '√۲', '1.41'], unreadable: ['1.4'], wrong: ['2', '1.5'] }],
    ['$\\frac{1}{6}$', { unreadable: ['0.16', '0.17'], wrong: ['0.15', '0.3'] }],
    ['10.8 N', { unreadable: ['11'], wrong: ['12'] }],
    [
      '9.8 m/s^2',
      { right: ['9.8 m/s2', '۹/۸ متر بر مجذور ثانيه'], unreadable: ['9/8 m/s^2', '10'], wrong: ['9/8', '11'] },
    ],
    ['2', { right: ['=2', '2 .'], unreadable: ['نصف 2', 'کمتر از ۲', '2 نیست'], wrong: ['4'] }],
    ['4', { unreadable: ['نصف ۸', 'ریشهٔ 16', 'دو برابر ۲'] }],
    ['$\\frac{\\pi}{6}$', { unreadable: ['30', '۳۰ درجه'], wrong: ['60', '45'] }],
    ['3', { unreadable: ['log2(8)'] }],
  ],
  'numbers in words': [
    ['0', { right: ['صفر', '0 N'], wrong: ['یک'] }],
    ['12', { right: ['دوازده', 'دوازده تا'], wrong: ['ده و دو دهم', 'بیست و یک'] }],
    ['2500', { right: ['دو هزار و پانصد', '۲ هزار و ۵۰۰'], wrong: ['دو هزار و پنج'] }],
    ['1357', { right: ['هزار و سیصد و پنجاه و هفت'] }],
    ['2.3', { right: ['دو و سه دهم', 'دو ممیز سه', '۲ و ۳/۱۰'], wrong: ['دو سوم', 'سه و دو دهم'] }],
    ['5×10^{-7}', { right: ['پنج ضربدر ده به توان منفی هفت'], wrong: ['پنج ضربدر ده به توان هفت'] }],
    ['+2', { right: ['2+', 'دو مثبت', 'مثبت دو'], wrong: ['2-', 'منفی دو'] }],
    ['3', { right: ['pH=3', 'پی‌اچ ۳', 'می‌شه سه'] }],
    ['یک چهارم', { right: ['1/4', '0.25', 'ربع'], wrong: ['4'] }],
  ],
  'dates and times': [
    [
      '1357/11/22',
      { right: ['۱۳۵۷/۱۱/۲۲', '1357-11-22', '٢٢/١١/١٣٥٧'], unreadable: ['۲۲ بهمن ۱۳۵۷', '57/11/22', '1357/11/21'] },
    ],
    ['1357/09/03', { right: ['1357/9/3'] }],
    ['1357', { unreadable: ['1357/11/22', '57'], wrong: ['58'] }],
    ['2:30', { right: ['۲:۳۰'], unreadable: ['2.5', '۱۵۰ دقیقه'] }],
    ['2.5 h', { right: ['2 ساعت و 30 دقیقه', 'دو ساعت و نیم', '2h 30min'], unreadable: ['۲:۳۰'] }],
  ],
  units: [
    ['5 m', { right: ['500 cm', '5m', '5 متر', '5', '۵۰۰ سانتی متر'], unit: ['5 s'], wrong: ['5 سانتی متر', '6'] }],
    ['$5\\,\\mathrm{m}$', { right: ['5', '$500\\,\\mathrm{cm}$'] }],
    ['72 km/h', { right: ['20 m/s', '$\\frac{20m}{s}$', '۲۰ متر بر ثانیه'], unreadable: ['20'], wrong: ['25 m/s'] }],
    ['1.5 A', { right: ['1500 mA', '1.5 آمپر'] }],
    ['9.8 m/s^2', { right: ['9.8 m/s²', '$9.8\\,\\mathrm{m/s^{2}}$'], unit: ['9.8 m/s'] }],
    ['2000 Hz', { right: ['2 kHz', '2000'] }],
    ['5000 kPa', { right: ['5 MPa'], unreadable: ['50 bar'] }],
    ['3 MW', { right: ['3000 kW', '3000000 J/s'], unreadable: ['3 mW'] }],
    ['12 m^2', { right: ['12', '120000 cm^2', '$12\\,\\mathrm{m^{2}}$', '۱۲ متر مربع'], unit: ['12 m'] }],
    ['0.1 mol/L', { right: ['0.1 M', '0.1', '100 mM', '۰٫۱ مول بر لیتر'] }],
    ['1 J', { right: ['۱۰۰۰ میلی‌ژول'], wrong: ['۱۰۰۰ ژول'] }],
    ['5 pF', { right: ['5 pF'], wrong: ['9 pF'] }],
    ['3 μC', { right: ['$3\\,\\mathrm{\\mu C}$', '3 µC', '3000 nC', '۳ میکروکولن'] }],
    ['5 Ω', { right: ['$5\\Omega$', '5 اهم', '0.005 kΩ'] }],
    ['30°', { right: ['$30^{\\circ}$', '30'], unreadable: ['$\\frac{\\pi}{6}$'], wrong: ['60'] }],
    ['25%', { right: ['$25\\%$', '۲۵٪', '25 درصد', '٪۲۵', '0.25'], wrong: ['2.5%'] }],
    ['20 °C', { right: ['20°C', '20', '20 C', '۲۰ درجهٔ سانتی‌گراد', '293 K'], unreadable: ['20 K'], wrong: ['-20 °C'] }],
    ['5 rad/s', { right: ['5 rad/s', '5'], unreadable: ['300 deg/s'], wrong: ['6'] }],
    ['3 h 20 min', { right: ['3h 20min', '200 min'] }],
    ['12 تا', { right: ['12 عدد', '12'], wrong: ['15'] }],
    ['2 mol NaCl', { right: ['2 mol', '2'] }],
    ['5 s', { unreadable: ['5 قرن'] }],
    ['2 سال', { right: ['۲'], unreadable: ['۲ ماه'] }],
    ['یک ساعت و نیم', { right: ['۹۰ دقیقه'], wrong: ['۶۰ دقیقه'] }],
    ['180 درجه', { right: ['180'], unreadable: ['179 درجه'] }],
    ['5 kg', { right: ['5 كيلوگرم', '۵ کیلو گرم', '5 کیلو'] }],
    ['12 m^2', { right: ['12 m2'] }],
    ['5 m', { unreadable: ['5 M'] }],
    ['300 K', { right: ['۲۷ درجه', '27 C'], unit: ['300 m'] }],
    ['25 cm^3', { right: ['۲۵ سی‌سی', '۲۵ سانتی‌متر مکعب', '25 mL'], unit: ['25 cm^2'], wrong: ['25 L'] }],
    ['2.7 g/cm^3', { right: ['۲٫۷ گرم بر سانتی متر مکعب', '2700 kg/m3'], wrong: ['2.7 kg/m^3'] }],
    ['9.8 m/s^2', { right: ['۹/۸ متر بر ثانیه به توان ۲', '9.8 N/kg', '9.8 m.s^-2'] }],
    ['72 km/h', { right: ['۷۲ کیلومتر در ساعت', '۷۲کیلومتربرساعت'] }],
    ['6 N.m', { right: ['۶ نیوتن متر', '6 Nm'], unit: ['6 N'] }],
  ],
  expressions: [
    ['x^2-1', { right: ['(x-1)(x+1)', '$x^{2}-1$', 'x²-1'], wrong: ['x^2+1', '3'] }],
    ['2x', { right: ['x+x', '$2\\cdot x$', 'y = 2x'], unreadable: ['x2', 'نصف 2x'], wrong: ['2', 'x^2', '2y'] }],
    ['V=IR', { right: ['R=V/I'], unreadable: ['R=I/V'] }],
    ['|x-4|', { wrong: ['4-x'] }],
    ['1.04x', { wrong: ['x+0.04'] }],
    ['T-t', { unreadable: ['t-T'] }],
    ['ln(x)', { wrong: ['log(x)'] }],
    ['$\\cos^2x$', { right: ['$1-\\sin^{2}x$', 'cos(x)^2'], unreadable: ['$\\cos^{-1}x$'] }],
    ['(3, -2)', { right: ['$\\left(3,-2\\right)$'], unreadable: ['(3,2)'] }],
    ['(2, 3)', { right: ['(2,3)'], unreadable: ['(3,2)'] }],
    ['3x^2', { right: ['3x2', '۳ ایکس به توان دو'], wrong: ['2x^3'] }],
    ['sin(x)^2+cos(x)^2', { right: ['1'] }],
    ['x', { wrong: ['$\\sqrt{x^2}$'] }],
    ['$|x|$', { right: ['$\\sqrt{x^2}$', '$\\left|x\\right|$'], wrong: ['x'] }],
    ['$x^{2/3}$', { unreadable: ['$\\sqrt[3]{x^2}$'] }],
    ['6sqrt(2)', { right: ['$6\\cdot\\sqrt2$', '$\\sqrt{72}$'] }],
    ['sqrt(x-5)', { right: ['$\\sqrt{x-5}$'] }],
    ['f(x)=2x+1', { right: ['1+2x', 'y=2x+1'], wrong: ['2x'] }],
    ['2n', { right: ['n+n'], unreadable: ['2'], wrong: ['3'] }],
    ['sin(2x)', { right: ['$\\sin2x$', '2 sin x cos x'], wrong: ['2sinx'] }],
    ['$\\frac{x+1}{x-1}$', { right: ['(x+1)/(x-1)'], unreadable: ['x+1/x-1'], wrong: ['(x-1)/(x+1)'] }],
    ['$\\frac{1}{2x}$', { unreadable: ['1/2x'] }],
    ['$\\sqrt{x+1}$', { unreadable: ['√x+1'], wrong: ['√x-1'] }],
    ['2x/3', { right: ['0.667x', 'دو سوم ایکس'], wrong: ['0.6x', '0.7x'] }],
    ['3x+4', { right: ['3x + 4 N'], wrong: ['3x+4n'] }],
    ['x^{-1}', { right: ['1/x'], unreadable: ['x-1'] }],
    ['Aa', { right: ['Aa', 'aA'], unreadable: ['aa', 'AA'] }],
    ['H2O', { right: ['$H_2O$', 'h2o', 'H₂O'], unreadable: ['آب', 'HO2'] }],
    ['$1s^2\\,2s^2\\,2p^6$', { right: ['1s²2s²2p⁶', '1s2 2s2 2p6'], unreadable: ['1s2 2s2 2p5'] }],
    ['$-\\infty$', { right: ['منفی بی‌نهایت'], unreadable: ['بی‌نهایت'] }],
    ['گروه ۱۷', { right: ['17'], unreadable: ['دوره ۱۷'] }],
    ['NO2', { right: ['NO_{2}'], unreadable: ['N2O'] }],
    ['x>3', { right: ['$x>3$', '3<x', '(3, +∞)'], unreadable: ['x≥3', 'x<3'] }],
    ['(4, 1)', { right: ['M(4,1)'], unreadable: ['(1,4)', '(4,-1)'] }],
    ['SO_4^{2-}', { right: ['SO4 2-', 'SO₄²⁻', 'یون SO4-2'], unreadable: ['SO4-', 'SO3^2-'] }],
  ],
  choices: [
    ['گزینه ۲', { right: ['2', '۲', '(2)', 'گزینه‌ی ۲'], wrong: ['گزینه 3'], unreadable: ['ب'] }],
    ['(2)', { right: ['2', '۲'], wrong: ['گزینه 3'] }],
  ],
  sets: [
    [
      '3, 4',
      {
        right: ['4 و 3', '۳و۴', '$\\left\\lbrace3,4\\right\\rbrace$', '{4, 3}'],
        unreadable: ['۳-۴'],
        wrong: ['3', '3, 5', '3-5'],
      },
    ],
    ['{3, 4}', { right: ['3 , 4', '3 4', '(3, 4)', 'سه و چهار', 'x1=3 x2=4'] }],
    ['2.5, 3', { right: ['دو و نیم و سه'] }],
    ['x = 2 یا x = 3', { right: ['3 , 2', '$x_1=2,x_2=3$'] }],
    ['2, -2', { right: ['$\\pm2$', '±2', 'x=±2', '+-2', 'مثبت منفی ۲'], wrong: ['2'] }],
    ['$1\\pm\\sqrt{2}$', { right: ['$1+\\sqrt2,1-\\sqrt2$'] }],
    ['x = 2, y = 3', { right: ['y=3 و x=2', '2, 3'], wrong: ['x=3, y=2', '2'], unreadable: ['3, 2'] }],
    ['طول ۵ و عرض ۳', { right: ['عرض: 3، طول: 5'], wrong: ['طول 3 و عرض 5'] }],
    ['5 m, 3 s', { right: ['3 s, 500 cm'] }],
    ['12, 500', { right: ['12,500'] }],
    ['720, 3', { unreadable: ['715, 3'] }],
  ],
  alternatives: [
    ['5 m|500 cm', { right: ['5', '5 m'], wrong: ['8'] }],
    ['3|4', { right: ['3', '4'], unreadable: ['5'] }],
    ['3.5|4', { unreadable: ['35'] }],
    ['میتوکندری|mitochondria', { right: ['Mitochondria', 'میتوکندری‌ها'], unreadable: ['ATP'] }],
  ],
  words: [
    ['تقسیم میتوز', { right: ['تقسيم ميتوز', 'با تقسیم میتوز'], unreadable: ['میتوز نیست', 'تقسیم میتوز نیست'] }],
    ['سلول', { right: ['سلول‌ها', 'سلولی'], unreadable: ['سلولز'] }],
    ['از محیط رقیق به غلیظ', { right: ['محیط رقیق به محیط غلیظ'], unreadable: ['از محیط غلیظ به رقیق'] }],
    ['متان', { unreadable: ['متانول'] }],
    ['کربن', { unreadable: ['کربنات'] }],
    [
      'افزایش',
      {
        right: ['افزایش می‌یابد'],
        unreadable: ['افزایش نمی‌یابد', 'عدم افزایش', 'کاهش و افزایش', 'ابتدا افزایش سپس کاهش'],
      },
    ],
    ['پوست', { unreadable: ['پوسته'] }],
    ['کوروش', { right: ['کوروش بزرگ', 'پادشاه کوروش (هخامنشی)'], unreadable: ['پدر کوروش'] }],
    ['آب', { unreadable: ['H2O', 'اب‌میوه'] }],
    ['دو برابر', { right: ['2', '۲ برابر'], wrong: ['نصف'] }],
    ['تک سلولی', { unreadable: ['1'] }],
    ['درست', { right: ['ص', 'بله', 'صحیحه'], wrong: ['غلط', 'درست نیست'] }],
    ['was', { right: ['Was'], unreadable: ['saw', 'is', 'was not', 'was being'] }],
  ],
}

for (const [name, rows] of Object.entries(cases)) {
  test(`answers are judged: ${name}`, () => {
    // Keeps, for each key, only the answers that got another verdict than the one they are listed
    // under. If '12.2' were accepted for '12', the row would become ['12', [['12.2', 'right', 'not
    // wrong']]]. The match is exact, so "unreadable" in place of "wrong" counts as a failure too:
    // the first leaves the decision to the server's judge, the second is final. A verdict that a
    // row leaves out isn't checked.
    const judged = rows.map(([key, answers]) => [
      key,
      Object.entries(answers).flatMap(([verdict, given]) =>
        given
          .map(answer => [answer, judge(key, answer)])
          .filter(([, said]) => said !== verdict)
          .map(wrong => [...wrong, `not ${verdict}`]),
      ),
    ])
    // Rows without a mismatch drop out, and the rest are compared with an empty list in one go. A
    // failure therefore prints every mismatch of the group with its key, instead of stopping at
    // the first.
    expect(judged.filter(([, wrong]) => wrong!.length)).toEqual([])
  })
}

test('a trap is named, also where the key alone could not tell', () => {
  const traps = [
    { answer: '50 cm', why: 'یکا' },
    { answer: 'انرژی', why: 'توان نه' },
  ]
  // A trap is read as a key of its own, so it is found by its value and not by its spelling. '0.5
  // m' is wrong for '5 m', but right for the trap '50 cm', since both are half a metre.
  expect(checkAnswer(parseAnswerKey('5 m')!, '0.5 m', traps)).toEqual({ verdict: 'wrong', trap: traps[0] })
  // Against a key in words, another word is only "unreadable", as it might mean the same. The
  // matching trap settles it as "wrong". The first trap doesn't fit here, so the search has to go
  // on to the second.
  expect(checkAnswer(parseAnswerKey('توان')!, 'انرژی', traps)).toEqual({ verdict: 'wrong', trap: traps[1] })
  // A right answer returns before the traps are searched. Otherwise a trap close to the key, here
  // the same number without its unit, could turn a right answer into a wrong one.
  expect(checkAnswer(parseAnswerKey('5 m')!, '5 m', [{ answer: '5', why: '' }])).toEqual({ verdict: 'right' })
  // A blank answer is "unreadable" before the key or a trap is looked at, so leaving the field
  // empty is never called a mistake.
  expect(checkAnswer(parseAnswerKey('5 m')!, ' ', traps)).toEqual({ verdict: 'unreadable' })
  expect(parseAnswerKey('  ')).toBe(null)
})

test('no text makes the checker throw or hang', () => {
  // Openings that are never closed, operators without a value, separators and bare commands, which
  // are repeated below to strain nested parsing and backtracking patterns. A thousand copies of
  // '\\frac', '\\sqrt[' or '1,000' are longer than the 4000 characters that the checker reads, so
  // they meet only the length limit. Three hundred copies stay below it, 1801 characters at most,
  // and do reach the parser. The 1 behind them gives a run of signs or brackets a value to end on.
  const pieces = [
    '(',
    '{',
    '-',
    '9^',
    'sin',
    '\\frac',
    '\\sqrt[',
    '1,',
    '1,000',
    '۱/۲',
    'و ',
    '5 ',
    '±',
    '|',
    '\\',
    'x',
  ]
  // Just short enough to matter: with the letters around it the text has 3904 characters and
  // passes the length limit of 4000, which judgeAnswer applies before it shortens gaps. So it
  // depends on shortenGaps to make one space of the gap before the other patterns run.
  const longGap = ' '.repeat(3900)
  // Gives 36 texts: two from each of the 16 pieces, and four more. The million digits must be
  // turned away by length. '1/0' has no finite value, and '9^9^9^9' is beyond the largest double
  // however it is grouped, while readSingle takes only a finite value for a number.
  const texts = [
    ...pieces.flatMap(piece => [piece.repeat(1000), `${piece.repeat(300)}1`]),
    '1'.repeat(1e6),
    `5 م${longGap}م`,
    '1/0',
    '9^9^9^9',
  ]
  // Covers each kind of key, because each leads to another branch of judgeByKind: a number without
  // and with a unit, an expression, a set, a word and an option. '3|4' becomes a text with two
  // options, since its amounts differ, and judgeText parses such options again for every answer. A
  // new kind of key needs an example here.
  const keys = ['12', '5 m', 'x^2', '3, 4', 'سلول', '(2)', '3|4'].map(key => parseAnswerKey(key)!)
  const startedAt = performance.now()
  // Each text is also read as a key and then judged against itself, so that parseAnswerKey is
  // strained as well. It returns null for the run of bars, which has nothing between them. The
  // first key then stands in, and every text still gets eight verdicts.
  const verdicts = texts.flatMap(text => [...keys, parseAnswerKey(text) ?? keys[0]!].map(key => judgeAnswer(key, text)))
  // 36 texts with eight keys make 288 verdicts. Which ones they are doesn't matter here.
  expect(verdicts).toHaveLength(texts.length * 8)
  // The seven fixed keys are parsed before the clock starts, so the five seconds cover the 288
  // judgements and the reading of each text as a key. The limit is for all of them together, not
  // for one text.
  expect(performance.now() - startedAt).toBeLessThan(5000)
})
