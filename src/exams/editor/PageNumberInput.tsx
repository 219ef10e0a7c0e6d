/*
 * Takes a page number in a small text field, shown in Persian digits and reported as a plain
 * number.
 */
import { foldDigits } from '@/core/format/foldDigits'
import { toPersianDigits } from '@/core/format/persian'

const lastPage = 2000

interface PageNumberInputProps {
  value: number | null
  label: string
  onChange: (page: number | null) => void
}

/** An empty field and 0 mean the same: no page yet. */
export function PageNumberInput({ value, label, onChange }: PageNumberInputProps) {
  function report(text: string) {
    const digits = foldDigits(text).replace(/\D/g, '')
    // «ص ۱۲» is reported as 12, «۲۵۰۰» is lowered to 2000, and text without a digit gives null.
    onChange(digits ? Math.min(lastPage, Number(digits)) : null)
  }

  return (
    <input
      inputMode="numeric"
      aria-label={label}
      placeholder="—"
      value={value ? toPersianDigits(value) : ''}
      onChange={event => report(event.target.value)}
      className="h-10 w-16 rounded-vm-sm bg-field text-center font-extrabold text-[14px] text-ink inset-ring inset-ring-line-strong placeholder:text-faint"
    />
  )
}
