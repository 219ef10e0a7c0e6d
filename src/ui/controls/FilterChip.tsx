import type { ReactNode } from 'react'
import { mergeClassNames } from '../mergeClassNames'

const selectedTones = {
  ink: 'bg-ink text-bg',
  solid: 'bg-grad-brand text-on-brand shadow-vm-brand',
  brand: 'bg-brand-quiet text-brand-text inset-ring-[1.5px] inset-ring-brand',
}

interface FilterChipProps {
  children: ReactNode
  selected: boolean
  icon?: ReactNode
  /** Seen only while selected. */
  tone?: keyof typeof selectedTones
  onClick?: () => void
  className?: string
}

export function FilterChip({ children, selected, icon, tone = 'ink', onClick, className }: FilterChipProps) {
  return (
    <button
      type="button"
      aria-pressed={selected}
      onClick={onClick}
      className={mergeClassNames(
        'press-95 inline-flex h-9 shrink-0 items-center gap-1.5 rounded-full px-3.5 text-[12.5px] font-extrabold whitespace-nowrap select-none',
        selected ? selectedTones[tone] : 'text-mut inset-ring inset-ring-line-strong hover:text-ink',
        className,
      )}
    >
      {icon}
      <span className="label-middle">{children}</span>
    </button>
  )
}

/**
 * Chips that scroll sideways to the edges of the screen; the first one lines up with the page's text. With a mouse, which
 * can't swipe, they wrap instead.
 */
export function ChipRow({ children, className }: { children: ReactNode; className?: string }) {
  return (
    // The room above and below keeps shadows and the focus ring whole.
    <div className={mergeClassNames('swipe-row -mx-4.5 -my-3 gap-2 px-4.5 py-3', className)}>{children}</div>
  )
}
