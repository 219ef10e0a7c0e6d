import { Icon } from '@/ui/icons/Icon'
import { mergeClassNames } from '@/ui/mergeClassNames'

interface OptionRowProps {
  label: string
  on: boolean
  /** Several options may be picked, so the mark is square. */
  multi: boolean
  disabled: boolean
  onClick: () => void
}

/** One answer as a full row, where there is room. */
export const OptionRow = ({ label, on, multi, disabled, onClick }: OptionRowProps) => (
  <button
    type="button"
    aria-pressed={on}
    disabled={disabled}
    onClick={onClick}
    className={mergeClassNames(
      'flex min-h-13 w-full items-center gap-3 rounded-2xl px-3.5 py-2.5 text-start transition-[background-color,box-shadow] duration-150 disabled:opacity-50',
      on ? 'bg-brand-quiet inset-ring-[1.5px] inset-ring-brand-mark' : 'bg-surf inset-ring inset-ring-line',
    )}
  >
    <span
      className={mergeClassNames(
        'grid size-5.5 shrink-0 place-items-center',
        multi ? 'rounded-[7px]' : 'rounded-full',
        on ? 'bg-brand text-on-brand' : 'inset-ring-[1.5px] inset-ring-line-strong',
      )}
    >
      {on && <Icon name="check" size={12} strokeWidth={3.4} />}
    </span>
    <span className="min-w-0 flex-1 font-bold text-[14px] text-ink leading-6">{label}</span>
  </button>
)
