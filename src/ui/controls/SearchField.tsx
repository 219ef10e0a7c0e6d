import { type KeyboardEvent, type RefObject, useRef } from 'react'
import { Icon } from '../icons/Icon'
import { mergeClassNames } from '../mergeClassNames'

interface SearchFieldProps {
  value: string
  onChange: (text: string) => void
  placeholder: string
  /** The field's name for screen readers. Without it, the placeholder is the name. */
  label?: string
  clearLabel?: string
  inputRef?: RefObject<HTMLInputElement | null>
  onKeyDown?: (event: KeyboardEvent) => void
  className?: string
}

export function SearchField(props: SearchFieldProps) {
  const { value, onChange, placeholder, label = placeholder, clearLabel = 'پاک‌کردن جست‌وجو', className } = props
  const ownRef = useRef<HTMLInputElement>(null)
  const input = props.inputRef ?? ownRef
  const clear = () => {
    onChange('')
    input.current?.focus()
  }
  return (
    <label
      className={mergeClassNames(
        'flex h-11 min-w-0 cursor-text items-center gap-2 rounded-vm-md bg-surf ps-3 pe-2.5 inset-ring inset-ring-line holds-focus:inset-ring-[1.5px] holds-focus:inset-ring-brand',
        className,
      )}
    >
      <Icon name="search" size={17} className="shrink-0 text-faint" />
      <input
        ref={input}
        type="search"
        enterKeyHint="search"
        value={value}
        onChange={event => onChange(event.target.value)}
        onKeyDown={props.onKeyDown}
        placeholder={placeholder}
        aria-label={label}
        className="h-full min-w-0 flex-1 appearance-none bg-transparent text-[13.5px] text-ink outline-none placeholder:text-faint [&::-webkit-search-cancel-button]:hidden"
      />
      {value && (
        <button
          type="button"
          aria-label={clearLabel}
          onClick={clear}
          className="relative grid size-6 shrink-0 place-items-center rounded-full bg-raised text-mut after:absolute after:-inset-2.5"
        >
          <Icon name="x" size={13} strokeWidth={2.6} />
        </button>
      )}
    </label>
  )
}
