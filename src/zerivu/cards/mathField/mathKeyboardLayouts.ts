/*
 * Builds the four pages of the math keyboard from key tables that are made once, when the module
 * loads. Only the first page depends on the question: a row of hinted units goes above its digits
 * when there are any. Each page ends with the same navigation row, so moving, deleting and
 * submitting are possible everywhere. Labels are what the student sees, and `insert` is the LaTeX
 * that reaches the field.
 */
import {
  applied,
  box,
  digit,
  type MathKeyboardKey,
  operator,
  power,
  root,
  scientificKey,
  symbol,
  template,
  unitKey,
} from './keyboardKeys'
import { unitHints } from './unitHints'

interface MathKeyboardLayout {
  label: string
  tooltip: string
  rows: MathKeyboardKey[][]
}

/**
 * The widths add up to 1 + 1 + 1 + 1 + 2 = 6, the same as the six single keys of the other rows,
 * so the columns line up.
 */
const navigation: MathKeyboardKey[] = [
  { label: '[hide-keyboard]', class: 'action vm-k-nav', width: 1 },
  { label: '[left]', class: 'action vm-k-nav', width: 1 },
  { label: '[right]', class: 'action vm-k-nav', width: 1 },
  { label: '[backspace]', class: 'action vm-k-nav', width: 1 },
  { label: 'بررسی', class: 'action primary vm-k-done', command: ['performWithFeedback', 'commit'], width: 2 },
]

/**
 * Keys show Persian digits and signs but insert Latin ones, so the comma key shows "،" and inserts
 * ",". The fraction takes what stands before the caret as its numerator: after 5 it gives 5 over
 * an empty place.
 */
const numbers: MathKeyboardKey[][] = [
  [
    ...[7, 8, 9].map(digit),
    operator('÷', '\\div'),
    template(`<span class="vm-k-frac">${box}${box}</span>`, '\\frac{#@}{#?}', 'کسر'),
    template(root(), '\\sqrt{#0}', 'رادیکال'),
  ],
  [
    ...[4, 5, 6].map(digit),
    operator('×', '\\times'),
    template(power('x', box), '#@^{#?}', 'توان'),
    symbol('π', '\\pi'),
  ],
  [...[1, 2, 3].map(digit), operator('−', '-'), symbol('('), symbol(')')],
  [
    digit(0),
    { label: '.', insert: '.', class: 'vm-k-digit', tooltip: 'ممیز' },
    symbol('،', ',', 'جدا کردن چند جواب'),
    operator('+'),
    scientificKey,
    symbol('x'),
  ],
]

/**
 * `unitKey` is wrapped in an arrow because `map` also passes the index, which would land in its
 * second parameter and be inserted as the unit. Units whose label isn't valid LaTeX, such as Ω,
 * name their LaTeX separately.
 */
const units: MathKeyboardKey[][] = [
  ['m', 'cm', 'km', 'mm', 's', 'h'].map(unit => unitKey(unit)),
  ['kg', 'g', 'N', 'J', 'W', 'Pa'].map(unit => unitKey(unit)),
  [unitKey('m/s'), unitKey('km/h'), unitKey('m/s²', 'm/s^2'), unitKey('mol'), unitKey('L'), unitKey('mL')],
  [
    ...[unitKey('V'), unitKey('A'), unitKey('Ω', '\\Omega')],
    ...[unitKey('μC', '\\mu C'), unitKey('٪', '\\%'), unitKey('Hz')],
  ],
]

/**
 * `applied` takes one parameter, so `map` can call it directly. The powers act on what stands
 * before the caret, while roots and absolute value enclose the selection or else leave an empty
 * place.
 */
const functions: MathKeyboardKey[][] = [
  [...['sin', 'cos', 'tan', 'cot'].map(applied), symbol('°', '^{\\circ}', 'درجه'), operator('±', '\\pm')],
  [
    ...['log', 'ln'].map(applied),
    symbol('e'),
    template(power('x', '۲'), '#@^{2}', 'مجذور'),
    template(power('x', '۳'), '#@^{3}', 'مکعب'),
    template(power('x', '−۱'), '#@^{-1}', 'معکوس'),
  ],
  [
    template(root('n'), '\\sqrt[#?]{#0}', 'ریشهٔ nام'),
    template(`<span>|${box}|</span>`, '|#0|', 'قدرمطلق'),
    template(`<span class="vm-k-pow">x<sub>${box}</sub></span>`, '#@_{#?}', 'زیرنویس'),
    symbol('∞', '\\infty'),
    symbol('!', '!', 'فاکتوریل'),
    symbol('Δ', '\\Delta'),
  ],
]

/**
 * `symbol` also needs the arrow, or the index would become the inserted text.
 */
const letters: MathKeyboardKey[][] = [
  ['x', 'y', 'z', 'a', 'b', 'c'].map(letter => symbol(letter)),
  ['n', 'k', 't', 'v', 'm', 'h'].map(letter => symbol(letter)),
  [
    ...[operator('='), operator('<', '<'), operator('>', '>')],
    ...[operator('≤', '\\le'), operator('≥', '\\ge'), operator('≠', '\\ne')],
  ],
]

/** The keyboard's pages. The first begins with the units that the question speaks of. */
export function mathKeyboardLayouts(question = ''): MathKeyboardLayout[] {
  // At most five units and the key for powers of ten come back, so the hints fit one row of six.
  // Without a question there are none, and the row is left out instead of standing empty.
  const hints = unitHints(question)
  return [
    { label: '۱۲۳', tooltip: 'عدد و عملیات', rows: [...(hints.length ? [hints] : []), ...numbers, navigation] },
    { label: 'واحد', tooltip: 'یکاها', rows: [...units, navigation] },
    { label: 'تابع', tooltip: 'تابع و توان', rows: [...functions, navigation] },
    { label: 'x y', tooltip: 'حرف و مقایسه', rows: [...letters, navigation] },
  ]
}
