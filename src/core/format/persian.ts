const digits = '۰۱۲۳۴۵۶۷۸۹'

/** Converts the value to a string and replaces its ASCII digits with Persian ones. */
export function toPersianDigits(value: unknown) {
  return String(value).replace(/[0-9]/g, digit => digits[Number(digit)]!)
}

/** Rounds to a whole number and formats it with Persian digits and thousands separators. */
export function formatPersianNumber(value: number) {
  const grouped = String(Math.round(value)).replace(/\B(?=(\d{3})+$)/g, '٬')
  return toPersianDigits(grouped)
}

export const twoDigits = (value: number) => String(value).padStart(2, '0')
export const pad2Persian = (value: number) => toPersianDigits(twoDigits(value))
