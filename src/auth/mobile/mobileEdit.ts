import { foldDigits } from '@/core/format/foldDigits'
import { groupMobileDigits, mobileLength, readMobileDigits } from './mobileNumber'

interface MobileEdit {
  digits: string
  /** Where the caret belongs in the grouped digits. */
  caret: number
}

/** What an edit of the grouped number makes of it. `deleted`: which way the student deleted, if so. */
export function editMobile(
  before: string,
  text: string,
  caretAt: number,
  deleted?: 'backward' | 'forward',
): MobileEdit {
  let digits = readMobileDigits(text)
  const after = foldDigits(text.slice(caretAt)).replace(/[^0-9]/g, '').length
  let position = digits.length - after
  if (deleted && digits === before) {
    // It was the space between two groups: the digit beyond it is what was meant.
    if (deleted === 'backward') position--
    digits = digits.slice(0, position) + digits.slice(position + 1)
  }
  digits = digits.slice(0, mobileLength)
  return { digits, caret: groupMobileDigits(digits.slice(0, Math.max(0, position))).length }
}
