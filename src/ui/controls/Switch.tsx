import { mergeClassNames } from '../mergeClassNames'

export interface SwitchProps {
  checked: boolean
  onChange: (checked: boolean) => void
  label?: string
  /** The id of the element that names it. */
  labelledBy?: string
  disabled?: boolean
}

export function Switch({ checked, onChange, label, labelledBy, disabled }: SwitchProps) {
  return (
    <button
      type="button"
      role="switch"
      aria-checked={checked}
      aria-label={label}
      aria-labelledby={labelledBy}
      disabled={disabled}
      onClick={() => onChange(!checked)}
      className={mergeClassNames(
        'group relative h-7 w-12 shrink-0 rounded-full transition-[background-color,box-shadow] duration-200 after:absolute after:-inset-x-1 after:-inset-y-2 disabled:opacity-50',
        checked ? 'bg-brand' : 'bg-sunk inset-ring-[1.5px] inset-ring-line-strong',
      )}
    >
      {/* On is at the left in both reading directions. */}
      <span
        className={mergeClassNames(
          'absolute top-1 right-1 size-5 rounded-full shadow-sm transition-[translate,scale,background-color] duration-300 ease-snappy group-enabled:group-active:scale-88 motion-reduce:scale-none! motion-reduce:transition-none',
          checked ? '-translate-x-5 bg-on-brand' : 'bg-faint',
        )}
      />
    </button>
  )
}
