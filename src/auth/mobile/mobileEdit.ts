import { foldDigits } from '@/core/format/foldDigits'
import { groupMobileDigits, mobileLength, readMobileDigits } from './mobileNumber'

interface MobileEdit {
  digits: string
  /** Where the caret belongs in the grouped digits. */
  caret: number
}

/**
 * Returns the number after an edit of its grouped form. `deleted` is the direction in which the student deleted, if
 * any.
 */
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
    // Only the space between two groups was deleted, but the student meant the digit beyond it.
    if (deleted === 'backward') position--
    digits = digits.slice(0, position) + digits.slice(position + 1)
  }
  digits = digits.slice(0, mobileLength)
  return { digits, caret: groupMobileDigits(digits.slice(0, Math.max(0, position))).length }
}
