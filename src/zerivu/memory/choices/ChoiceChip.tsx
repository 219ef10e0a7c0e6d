import type { ReactNode } from 'react'
import { mergeClassNames } from '@/ui/mergeClassNames'

interface ChoiceChipProps {
  children: ReactNode
  on?: boolean
  /** For an action rather than a choice. */
  solid?: boolean
  disabled?: boolean
  onClick: () => void
}

export function ChoiceChip({ children, on = false, solid = false, disabled = false, onClick }: ChoiceChipProps) {
  return (
    <button
      type="button"
      aria-pressed={solid ? undefined : on}
      disabled={disabled}
      onClick={onClick}
      className={mergeClassNames(
        'inline-flex min-h-9 items-center justify-center gap-1.5 rounded-full px-3.5 py-1.5 font-extrabold text-[12.5px] leading-5 transition-colors duration-150 disabled:opacity-40',
        solid
          ? 'bg-ink text-bg'
          : on
            ? 'bg-brand-quiet text-brand-text inset-ring-[1.5px] inset-ring-brand-mark'
            : 'bg-surf text-ink inset-ring inset-ring-line-strong',
      )}
    >
      {children}
    </button>
  )
}
