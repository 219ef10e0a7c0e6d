import { toPersianDigits } from '@/core/format/persian'

// The keyboard's component draws labels as HTML and inserts templates of LaTeX. In these "#@" stands for the selection or
// what is before the caret, "#?" for an empty place, and "#0" for the selection or else an empty place.

export interface MathKeyboardKey {
  label: string
  insert?: string
  class: string
  tooltip?: string
  command?: [string, string]
  width?: 1 | 2
}

export const box = '<i class="vm-k-box"></i>'
export const power = (base: string, exponent: string) => `<span class="vm-k-pow">${base}<sup>${exponent}</sup></span>`
export const root = (index = '') => `<span class="vm-k-root">${index && `<sup>${index}</sup>`}√${box}</span>`

export const digit = (value: number): MathKeyboardKey => ({
  label: toPersianDigits(value),
  insert: `${value}`,
  class: 'vm-k-digit',
})
export const operator = (label: string, insert = label): MathKeyboardKey => ({ label, insert, class: 'vm-k-op' })
export const symbol = (label: string, insert = label, tooltip?: string): MathKeyboardKey => ({
  ...{ label, insert, class: 'vm-k-sym' },
  ...(tooltip && { tooltip }),
})
export const template = (label: string, insert: string, tooltip?: string): MathKeyboardKey => ({
  ...{ label, insert, class: 'vm-k-tpl' },
  ...(tooltip && { tooltip }),
})
export const applied = (name: string): MathKeyboardKey => ({
  label: name,
  insert: `\\${name}\\left(#0\\right)`,
  class: 'vm-k-fn',
})

/** Units stand upright, a little apart from their number. */
export const unitKey = (label: string, unit = label): MathKeyboardKey => ({
  label,
  insert: unit === '\\Omega' || unit === '\\%' ? unit : `\\,\\mathrm{${unit}}`,
  class: 'vm-k-unit',
})

export const scientificKey = template(`<span>×${power('۱۰', box)}</span>`, '\\times10^{#?}', 'نماد علمی')
