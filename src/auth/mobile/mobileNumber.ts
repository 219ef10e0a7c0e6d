import { foldDigits } from '@/core/format/foldDigits'
import { toPersianDigits } from '@/core/format/persian'

export const mobileLength = 11

/** The digits of a number as typed or pasted so far, the country's code turned into the leading 0. */
export function readMobileDigits(text: string): string {
  const signs = foldDigits(text).replace(/[^0-9+]/g, '')
  const local = signs.startsWith('+98')
    ? `0${signs.slice(3)}`
    : signs.startsWith('0098')
      ? `0${signs.slice(4)}`
      : signs.startsWith('98') && signs.length > 10
        ? `0${signs.slice(2)}`
        : signs.startsWith('9')
          ? `0${signs}`
          : signs
  // When the country code is typed key by key, its 9 is given a leading 0 before the 8 follows. No number begins like
  // that.
  return local.replace(/[^0-9]/g, '').replace(/^0989/, '09')
}

export function isValidMobile(text: string): boolean {
  const signs = foldDigits(text).replace(/[^0-9+]/g, '')
  const local = signs.length === 12 ? signs.replace(/^98/, '0') : signs
  return /^09\d{9}$/.test(local.replace(/^(\+98|0098)/, '0'))
}

/** 0912 345 6789 */
export const groupMobileDigits = (digits: string) =>
  [digits.slice(0, 4), digits.slice(4, 7), digits.slice(7, mobileLength)].filter(Boolean).join(' ')

/** A number for display with its middle hidden; null when there is none. */
export function maskMobile(text: string | null | undefined): string | null {
  const number = text?.trim()
  if (!number) return null
  if (number.includes('*')) {
    const [start, end] = number.split(/\*+/)
    return start && end ? toPersianDigits(`${start}***${end}`) : null
  }
  const digits = foldDigits(number).replace(/[^0-9]/g, '')
  if (digits.length < 8) return null
  const local = digits.length === 12 && digits.startsWith('98') ? `0${digits.slice(2)}` : digits
  return toPersianDigits(`${local.slice(0, 4)}***${local.slice(-4)}`)
}
