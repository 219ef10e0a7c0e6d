import { toPersianDigits } from './persian'

/** Returns the number in Persian digits followed by its noun, or '' when there is nothing to count. */
export const countLabel = (count: number, noun: string) => (count > 0 ? `${toPersianDigits(count)} ${noun}` : '')

/** Joins the parts of a line, leaving out those that are empty or don't apply. */
export const joinParts = (parts: readonly (string | 0 | false | null | undefined)[], separator = '، ') =>
  parts.filter(Boolean).join(separator)

/** Names both ends of a span, or its only page, day or minute. */
export const spanText = (from: string | number, to: string | number) => (from === to ? `${from}` : `${from} تا ${to}`)
