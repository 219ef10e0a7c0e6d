/** Writes a date with the year first and with slashes. Returns null for any other text. */
export function readDate(text: string): string | null {
  const [, first, sign, second, third] = /^(\d{1,4})([/.-])(\d\d?)\2(\d{1,4})$/.exec(text.replace(/\s/g, '')) ?? []
  if (!first || !second || !third) return null
  const isReversed = third.length === 4
  if (sign !== '/' && !isReversed && first.length < 4) return null
  const parts = [first, second, third].map(Number)
  return (isReversed ? parts.reverse() : parts).join('/')
}

/** Nobody divides twice in an answer. */
export const isDate = (plain: string) => /^\d+\/\d+\/\d+$/.test(plain)
