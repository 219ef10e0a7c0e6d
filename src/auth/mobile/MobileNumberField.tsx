import { type FormEvent, useId, useState } from 'react'
import { toPersianDigits } from '@/core/format/persian'
import { FieldError } from '@/ui/controls/FieldError'
import { Icon } from '@/ui/icons/Icon'
import { mergeClassNames } from '@/ui/mergeClassNames'
import { fieldLooks, fieldRow } from '../controls/fieldLooks'
import { useShake } from '../controls/useShake'
import { editMobile } from './mobileEdit'
import { groupMobileDigits, isValidMobile, mobileLength } from './mobileNumber'

interface MobileNumberFieldProps {
  /** The ASCII digits of the number so far. */
  value: string
  onChange: (digits: string) => void
  error?: string | null
  /** A new value plays the shake again for the same error. */
  errorKey?: unknown
  disabled: boolean
  autoFocus: boolean
}

export function MobileNumberField({ value, onChange, error, errorKey, disabled, autoFocus }: MobileNumberFieldProps) {
  const id = useId()
  const [focused, setFocused] = useState(false)
  const row = useShake<HTMLLabelElement>(Boolean(error), errorKey)
  const valid = !error && isValidMobile(value)
  const look = fieldLooks[error ? 'error' : focused ? 'focused' : valid ? 'valid' : 'rest']
  const missing = !error && value && !valid

  const edit = ({ currentTarget: field, nativeEvent }: FormEvent<HTMLInputElement>) => {
    const kind = (nativeEvent as InputEvent).inputType
    const deleted =
      kind === 'deleteContentBackward' ? 'backward' : kind === 'deleteContentForward' ? 'forward' : undefined
    const { digits, caret } = editMobile(value, field.value, field.selectionStart ?? field.value.length, deleted)
    // Written at once, because a value that arrives with the next render would move the caret to the end.
    field.value = groupMobileDigits(digits)
    field.setSelectionRange(caret, caret)
    onChange(digits)
  }

  return (
    <div className={mergeClassNames('flex flex-col gap-1.5 transition-opacity', disabled && 'opacity-50')}>
      <label ref={row} htmlFor={id} className={mergeClassNames(fieldRow, 'h-[76px] pe-4 ps-5', look.row)}>
        <span className="flex min-w-0 flex-1 flex-col gap-0.5">
          <span className={mergeClassNames('text-[12px] font-bold transition-colors duration-200', look.text)}>
            شمارهٔ موبایل
          </span>
          <input
            id={id}
            dir="ltr"
            type="tel"
            inputMode="tel"
            autoComplete="tel"
            placeholder="0912 345 6789"
            // biome-ignore lint/a11y/noAutofocus: the page that says so asks for nothing else.
            autoFocus={autoFocus}
            disabled={disabled}
            value={groupMobileDigits(value)}
            onChange={edit}
            onFocus={() => setFocused(true)}
            onBlur={() => setFocused(false)}
            aria-invalid={error ? true : undefined}
            aria-describedby={error ? `${id}-error` : missing ? `${id}-hint` : undefined}
            className="w-full min-w-0 bg-transparent text-right text-[22px] leading-8 font-extrabold tracking-[0.04em] text-ink tabular-nums outline-none placeholder:font-semibold placeholder:text-faint/50"
          />
        </span>
        {valid ? (
          <span className="flex size-9 shrink-0 animate-[fadeUp_0.25s_var(--ease-out)] items-center justify-center rounded-full bg-brand text-on-brand">
            <Icon name="check" size={19} strokeWidth={3} />
          </span>
        ) : (
          <span className={mergeClassNames('flex size-9 shrink-0 items-center justify-center', look.text)}>
            <Icon name="phone" size={22} />
          </span>
        )}
      </label>
      {/* Keeps its room, so that nothing below jumps while the student types. */}
      <div className="min-h-6">
        <FieldError id={`${id}-error`}>{error}</FieldError>
        {missing && (
          <p id={`${id}-hint`} className="px-1 text-[12.5px] leading-6 text-faint">
            {toPersianDigits(mobileLength - value.length)} رقم مانده
          </p>
        )}
      </div>
    </div>
  )
}
