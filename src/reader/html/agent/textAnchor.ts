import type { TextAnchor } from '../frame/frameProtocol'

const contextLength = 32

/** A part of the document's text. It includes `start` and excludes `end`. */
export interface TextSpan {
  start: number
  end: number
}

export const buildTextAnchor = (text: string, start: number, end: number): TextAnchor => ({
  quote: text.slice(start, end),
  prefix: text.slice(Math.max(0, start - contextLength), start),
  suffix: text.slice(end, end + contextLength),
  start,
})

/** Finds the quote between its old neighbours. If the page has changed there, the nearest occurrence is taken. */
export function findTextAnchor(text: string, { quote, prefix, suffix, start }: TextAnchor): TextSpan | null {
  if (!quote) return null
  const spanAt = (at: number) => ({ start: at, end: at + quote.length })
  const inContext = text.indexOf(prefix + quote + suffix)
  if (inContext >= 0) return spanAt(inContext + prefix.length)

  const before = text.lastIndexOf(quote, start)
  const after = text.indexOf(quote, start)
  if (before < 0) return after < 0 ? null : spanAt(after)
  return spanAt(after >= 0 && after - start < start - before ? after : before)
}
