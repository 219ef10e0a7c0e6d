import { type Ref, useId } from 'react'
import { maxTitleLength } from '../../plannerChoices'
import type { FormProps } from '../editorForm'

interface TitleFieldProps extends Pick<FormProps, 'onChange'> {
  ref?: Ref<HTMLInputElement>
  value: string
  error: string | undefined
}

/** The title stands above the scrolling fields, so that a refused title is seen wherever they are scrolled to. */
export function TitleField({ ref, value, error, onChange }: TitleFieldProps) {
  const errorId = useId()
  return (
    <div className="shrink-0 px-4.5 pb-1.5">
      <input
        ref={ref}
        value={value}
        maxLength={maxTitleLength}
        enterKeyHint="done"
        autoComplete="off"
        aria-label="عنوان کار"
        aria-invalid={Boolean(error)}
        aria-describedby={errorId}
        placeholder="چی می‌خونی؟ مثلاً «تست‌های گفتار ۲»"
        onChange={event => onChange({ title: event.target.value })}
        // Without a submit button the keyboard's done key would do nothing.
        onKeyDown={({ key, currentTarget }) => key === 'Enter' && !currentTarget.form && currentTarget.blur()}
        className="h-13 w-full rounded-vm-lg bg-field px-4 font-bold text-[16px] text-ink outline-none inset-ring inset-ring-line-strong placeholder:font-normal placeholder:text-[14px] placeholder:text-faint focus:inset-ring-[1.5px] focus:inset-ring-brand-mark aria-invalid:inset-ring-danger"
      />
      <p id={errorId} aria-live="polite" className="px-1 text-[12px] text-danger not-empty:pt-1.5">
        {error}
      </p>
    </div>
  )
}
