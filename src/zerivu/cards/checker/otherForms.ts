import { changesAmount } from './answerWords'
import { writeInterval } from './interval'
import { writeInDigits } from './numberWords'
import { isSameMeasure, splitNumberUnit } from './units'

// Formulas, units and points can be written in several ways that mean the same.

/** In genotypes such as Aa and AaBb a capital is another gene. */
export const isGenotype = (text: string) => /^(?:([a-z])\1)+$/i.test(text)

/** Aa and aA are one pair of genes. */
export const foldGenotype = (text: string) =>
  text.trim().replace(/([A-Z])([a-z])|([a-z])([A-Z])/g, pair => [...pair].sort().join(''))

/**
 * A phone can't raise or lower the digits of an ion or an electron configuration. A charge is also written with its sign
 * first, as in "Ca+2", and a point or an interval with its name, as in "M(4, 1)".
 */
export const foldMarks = (text: string) =>
  writeInterval(writeInDigits(text))
    .replace(/^[A-Z]{1,3}\s*[=∈]?\s*(?=[[(].*,)/i, '')
    .replace(/[\s_^]/g, '')
    // In 2(x+y) the parentheses matter.
    .replace(/\(([^()]*)\)/g, (group, inner) => (/[a-z][-+]|[-+][a-z]/i.test(inner) ? group : inner))
    .replace(/(?<=^\[?|,)\+(?=[\d∞])/g, '')
    .replace(/[-=]+>|=/g, '→')
    .replace(/([-+])(\d)$/, '$2$1')
    .toLowerCase()

/** The unit of pressure is the pascal, Pa or N/m². */
export function isSameUnit(wanted: string, given: string) {
  const [one, other] = [wanted, given].map(name => splitNumberUnit(`1 ${name}`))
  return one!.number === '1' && other!.number === '1' && isSameMeasure(one!.unit, other!.unit)
}

export const isPersian = (text: string) => /[\u0620-\u06d3]/.test(text)
/** Where the answer is a formula, words beside it only say what it is. */
export const dropWords = (text: string) =>
  changesAmount(text) ? text : text.replace(/[\u0620-\u06d3\u200c]+/g, '').trim()

/** In a chemical formula the place of a number matters: NO2 is not N2O. */
export const isFormula = (text: string) =>
  /^\d*(?:[A-Z][a-z]?_?\d*|\(|\)_?\d*)+$/.test(text) && /[A-Za-z)]_?\d/.test(text)
/** The state of a substance, as in "HCl(aq)", is no part of its formula. */
export const foldFormula = (text: string) =>
  text.replace(/\((?:aq|[slg])\)$|[-.\s_]|\((?=\d+\))|(?<=\(\d+)\)/g, '').toLowerCase()
