/*
 * A pill-shaped toggle with a short text and an optional icon. The caller decides whether it is
 * on.
 */
import { Icon } from '@/ui/icons/Icon'
import type { IconName } from '@/ui/icons/iconArt'
import { mergeClassNames } from '@/ui/mergeClassNames'

interface DurationChipProps {
  on: boolean
  onClick: () => void
  icon?: IconName
  children: string
}

export function DurationChip({ on, onClick, icon, children }: DurationChipProps) {
  // DurationRow finds the chip to scroll to by aria-pressed, so the attribute must stay. The after
  // layer adds 4px above and below, making the 36px chip 44px tall to the finger.
  return (
    <button
      type="button"
      aria-pressed={on}
      onClick={onClick}
      className={mergeClassNames(
        'press-95 relative inline-flex h-9 shrink-0 select-none items-center gap-1 rounded-full px-2.5 font-extrabold text-[12.5px] after:absolute after:-inset-y-1 after:inset-x-0',
        on ? 'bg-ink text-bg' : 'text-mut inset-ring inset-ring-line-strong hover:text-ink',
      )}
    >
      {icon && <Icon name={icon} size={14} strokeWidth={2.2} />}
      <span className="label-middle whitespace-nowrap">{children}</span>
    </button>
  )
}
