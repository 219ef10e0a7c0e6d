/**
 * Turns an inequality in a one-letter variable into interval notation: a falling chain is first
 * flipped to rising, chains are tried before one-sided forms, and unmatched text comes back with
 * its spaces.
 */
const turned: Partial<Record<string, string>> = { '<': '>', '>': '<', '≤': '≥', '≥': '≤' }

/** Writes "x ≥ 3" as the interval [3,∞), and "2 < x ≤ 5" as (2,5]. Any other text stays. */
export function writeInterval(text: string): string {
  const plain = text.replace(/\s/g, '')
  // "4 > x > -1" reads from its end.
  const rising = plain.replace(/^([^<>≤≥]+)([>≥])([a-z])([>≥])([^<>≤≥]+)$/i, (_, high, first, name, second, low) =>
    [low, turned[second], name, turned[first], high].join(''),
  )
  const [, low, above, below, high] = /^([^<>≤≥]+)([<≤])[a-z]([<≤])([^<>≤≥]+)$/i.exec(rising) ?? []
  if (above && below) return `${above === '≤' ? '[' : '('}${low},${high}${below === '≤' ? ']' : ')'}`
  const [, end, turnedSign] = /^([^<>≤≥a-z]+)([<>≤≥])[a-z]$/i.exec(plain) ?? []
  // The defaults serve a letter written last: 3<x fails this pattern, so sign becomes > and limit
  // 3, giving (3,∞).
  const [, sign = turned[turnedSign!], limit = end] = /^[a-z]([<>≤≥])([^<>≤≥]+)$/i.exec(plain) ?? []
  if (!sign) return text
  const isAbove = sign === '>' || sign === '≥'
  if (isAbove) return `${sign === '≥' ? '[' : '('}${limit},∞)`
  return `(-∞,${limit}${sign === '≤' ? ']' : ')'}`
}
