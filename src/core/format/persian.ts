const digits = '۰۱۲۳۴۵۶۷۸۹'

/** Any value as text, its ASCII digits in Persian. */
export function toPersianDigits(value: unknown) {
  return String(value).replace(/[0-9]/g, digit => digits[Number(digit)]!)
}

/** A whole number, grouped in thousands. */
export function formatPersianNumber(value: number) {
  const grouped = String(Math.round(value)).replace(/\B(?=(\d{3})+$)/g, '٬')
  return toPersianDigits(grouped)
}
