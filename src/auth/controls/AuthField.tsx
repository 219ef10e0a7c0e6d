/*
 * Draws a captioned text field with an optional icon, an optional element at its end and an error
 * line below. Focus is the only state kept here; the value and the error come from the caller.
 * Error and focus together pick one entry of fieldLooks for the row, caption and icon tile, and
 * the same error drives the shake and the ARIA attributes.
 */
import { type ComponentProps, type ReactNode, useId, useState } from 'react'
import { FieldError } from '@/ui/controls/FieldError'
import { Icon } from '@/ui/icons/Icon'
import type { IconName } from '@/ui/icons/iconArt'
import { mergeClassNames } from '@/ui/mergeClassNames'
import { fieldLooks, fieldRow } from './fieldLooks'
import { useShake } from './useShake'

interface AuthFieldProps extends Omit<ComponentProps<'input'>, 'className'> {
  /** The caption above the typed text. */
  label: string
  icon?: IconName
  error?: string | null
  /** A new value plays the shake again for the same error. */
  errorKey?: unknown
  /** Stands at the end of the field. */
  trailing?: ReactNode
  /** Applies to the field together with its error line. */
  className?: string
}

/**
 * onFocus and onBlur are taken out of `input` because the field sets its own after the spread,
 * which would replace the caller's. An `id` from the caller is overridden in the same way.
 */
export function AuthField({
  label,
  icon,
  error,
  errorKey,
  trailing,
  className,
  onFocus,
  onBlur,
  ...input
}: AuthFieldProps) {
  const id = useId()
  const [focused, setFocused] = useState(false)
  // The error is passed as a boolean, so a message that replaces another shakes the row only if
  // errorKey changes too, as the attempt count in GiftCodeForm does.
  const row = useShake<HTMLLabelElement>(Boolean(error), errorKey)
  // An error outranks focus, so a field with an error stays red while it has the focus.
  const look = fieldLooks[error ? 'error' : focused ? 'focused' : 'rest']
  return (
    <div className={mergeClassNames('flex min-w-0 flex-col gap-2', className)}>
      <label ref={row} htmlFor={id} className={mergeClassNames(fieldRow, 'h-16 px-3', look.row)}>
        {icon && (
          <span
            className={mergeClassNames(
              'flex size-10 shrink-0 items-center justify-center rounded-vm-md transition-colors duration-200',
              look.tile,
            )}
          >
            <Icon name={icon} size={19} />
          </span>
        )}
        <span className="flex min-w-0 flex-1 flex-col gap-0.5">
          <span className={mergeClassNames('text-[11.5px] font-bold transition-colors duration-200', look.text)}>
            {label}
          </span>
          <input
            {...input}
            id={id}
            aria-invalid={error ? true : undefined}
            aria-describedby={error ? `${id}-error` : undefined}
            className="w-full min-w-0 bg-transparent text-[16px] leading-6 font-bold text-ink outline-none placeholder:font-medium placeholder:text-faint/70"
            onFocus={event => {
              setFocused(true)
              onFocus?.(event)
            }}
            onBlur={event => {
              setFocused(false)
              onBlur?.(event)
            }}
          />
        </span>
        {trailing}
      </label>
      <FieldError id={`${id}-error`}>{error}</FieldError>
    </div>
  )
}
