import { expect, test } from 'vitest'
import { editMobile } from './mobileEdit'
import { groupMobileDigits, isValidMobile, maskMobile } from './mobileNumber'

const enter = (before: string, text: string) => editMobile(before, text, text.length).digits
const typeKeys = (keys: string) => [...keys].reduce((digits, key) => enter(digits, groupMobileDigits(digits) + key), '')

test.each(['+98 912 345 6789', '0098 912 345 6789', '98 912 345 6789', '912 345 6789', '۰۹۱۲۳۴۵۶۷۸۹', '٠٩١٢٣٤٥٦٧٨٩'])(
  '%s is one number, pasted or typed key by key',
  text => {
    expect([enter('', text), typeKeys(text)]).toEqual(['09123456789', '09123456789'])
    expect(isValidMobile(text) || text.startsWith('9')).toBe(true)
  },
)

test.each(['0812 345 6789', '0912 345 678', '98 912 345 678'])('%s is no mobile number', text => {
  expect(isValidMobile(text)).toBe(false)
})

test.each([
  ['0912***6789', '۰۹۱۲***۶۷۸۹'],
  ['98 912 345 6789', '۰۹۱۲***۶۷۸۹'],
  ['***6789', null],
  ['0912345', null],
  [null, null],
])('%s is shown as %s', (text, masked) => {
  expect(maskMobile(text)).toBe(masked)
})

// The caret stands at the bar, before the edit and after it.
test.each([
  ['types in the middle', '0912 345', '099|12 345', undefined, '099|1 234 5'],
  ['deletes a digit in the middle', '0912 345 6789', '0912 3|5 6789', 'backward', '0912 3|56 789'],
  ['deletes backward over a gap', '0912 345 6789', '0912|345 6789', 'backward', '091|3 456 789'],
  ['deletes forward over a gap', '0912 345 6789', '0912|345 6789', 'forward', '0912| 456 789'],
  ['types a letter', '0912 345', '0912 x|345', undefined, '0912| 345'],
  ['types into a full number', '0912 345 6789', '0912 30|45 6789', undefined, '0912 30|4 5678'],
  ['begins with the country key', '', '9|', undefined, '09|'],
] as const)('an edit that %s keeps the caret', (_, before, edited, deleted, after) => {
  const caretAt = edited.indexOf('|')
  const { digits, caret } = editMobile(before.replaceAll(' ', ''), edited.replace('|', ''), caretAt, deleted)
  const shown = groupMobileDigits(digits)
  expect(`${shown.slice(0, caret)}|${shown.slice(caret)}`).toBe(after)
})
