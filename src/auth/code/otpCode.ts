import { foldPersianDigits } from '@/core/format/foldDigits'

export const otpLength = 6

/** The digits of a typed code, at most six. */
export const normalizeOtpCode = (text: string) =>
  foldPersianDigits(text)
    .replace(/[^0-9]/g, '')
    .slice(0, otpLength)

/** The six-digit code in an SMS or on the clipboard. */
export function extractOtpCode(text: string): string | null {
  const runs = foldPersianDigits(text).match(/[0-9]+/g) ?? []
  const code = runs.find(run => run.length === otpLength) ?? runs.join('')
  return code.length === otpLength ? code : null
}
