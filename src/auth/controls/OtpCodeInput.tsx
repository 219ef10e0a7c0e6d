import { type ComponentProps, useState } from 'react'
import { foldDigits } from '@/core/format/foldDigits'
import { toPersianDigits } from '@/core/format/persian'
import { mergeClassNames } from '@/ui/mergeClassNames'
import { extractOtpCode, normalizeOtpCode, otpLength } from '../code/otpCode'
import css from './otpCodeInput.module.css'
import { useShake } from './useShake'

export type OtpScreenState = 'idle' | 'checking' | 'ok' | 'wrong'

interface OtpCodeInputProps extends Pick<ComponentProps<'input'>, 'ref' | 'autoFocus'> {
  /** The ASCII digits typed so far. */
  value: string
  onChange: (digits: string) => void
  state: OtpScreenState
  /** A new value plays the shake again. */
  attempt: number
}

/** Six boxes drawn under one unseen input, so that keyboards can fill in the whole code. */
export function OtpCodeInput({ value, onChange, state, attempt, ...input }: OtpCodeInputProps) {
  const [focused, setFocused] = useState(false)
  const row = useShake<HTMLDivElement>(state === 'wrong', attempt)
  const activeBox = focused && state !== 'ok' ? Math.min(value.length, otpLength - 1) : -1

  const change = (text: string) => {
    const typed = foldDigits(text)
    // After a refused code the next digit begins a new one; the boxes are full.
    const begunAnew = state === 'wrong' && typed.length > value.length && typed.startsWith(value)
    onChange(normalizeOtpCode(begunAnew ? typed.slice(value.length) : typed))
  }

  return (
    <div ref={row} dir="ltr" className="relative mx-auto w-full max-w-[372px]">
      <div className="grid grid-cols-6 gap-2" aria-hidden="true">
        {Array.from({ length: otpLength }, (_, box) => (
          <div
            key={`box-${box + 1}`}
            className={css.box}
            data-look={boxLook(state, box === activeBox, box < value.length)}
            style={{ animationDelay: `${box * 0.05}s` }}
          >
            {box < value.length ? toPersianDigits(value[box]) : box === activeBox && <span className={css.caret} />}
          </div>
        ))}
      </div>
      <input
        {...input}
        value={value}
        onChange={event => change(event.target.value)}
        onPaste={event => {
          // A pasted code takes the place of what is there.
          const code = extractOtpCode(foldDigits(event.clipboardData.getData('text')))
          if (!code) return
          event.preventDefault()
          onChange(code)
        }}
        onSelect={({ currentTarget: field }) => {
          // A tap between the digits would put the unseen caret there.
          const { selectionStart, selectionEnd } = field
          if (selectionStart === selectionEnd && selectionEnd !== value.length)
            field.setSelectionRange(value.length, value.length)
        }}
        onFocus={() => setFocused(true)}
        onBlur={() => setFocused(false)}
        inputMode="numeric"
        autoComplete="one-time-code"
        name="one-time-code"
        aria-label="کد شش رقمی"
        aria-invalid={state === 'wrong' || undefined}
        className={mergeClassNames(
          'absolute inset-0 size-full bg-transparent text-[16px] text-transparent caret-transparent outline-none selection:bg-transparent',
          css.field,
        )}
      />
    </div>
  )
}

function boxLook(state: OtpScreenState, active: boolean, filled: boolean) {
  if (state === 'ok' || state === 'wrong') return state
  if (active) return 'active'
  return filled ? 'filled' : 'empty'
}
