import { useReducedMotion } from '@/ui/env/signals'
import { mergeClassNames } from '@/ui/mergeClassNames'
import { m } from '@/ui/motion/m'
import { useChangeCount } from '@/ui/motion/useChangeCount'

interface FavoriteToggleProps {
  on: boolean
  size?: number
  onToggle: () => void
  className?: string
}

const heartPath =
  'M12 20.3 4.6 13a4.9 4.9 0 0 1 0-7 4.9 4.9 0 0 1 6.9 0l.5.5.5-.5a4.9 4.9 0 0 1 6.9 0 4.9 4.9 0 0 1 0 7Z'

export function FavoriteToggle({ on, size = 20, onToggle, className }: FavoriteToggleProps) {
  const still = useReducedMotion()
  const changes = useChangeCount(on)
  const label = on ? 'برداشتن نشان' : 'نشان کردن'
  return (
    <button
      type="button"
      aria-pressed={on}
      aria-label={label}
      title={label}
      onClick={onToggle}
      className={mergeClassNames(
        'press-92 grid size-10 shrink-0 place-items-center rounded-full',
        on ? 'text-ember' : 'text-mut',
        className,
      )}
    >
      <m.svg
        key={changes}
        aria-hidden
        width={size}
        height={size}
        viewBox="0 0 24 24"
        fill={on ? 'currentColor' : 'none'}
        stroke="currentColor"
        strokeWidth={2}
        strokeLinejoin="round"
        initial={changes > 0 && on && !still ? { scale: 0.6 } : false}
        animate={{ scale: 1 }}
        transition={{ type: 'spring', stiffness: 520, damping: 18 }}
      >
        <path d={heartPath} />
      </m.svg>
    </button>
  )
}
