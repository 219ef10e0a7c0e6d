import { useReducedMotion } from '../env/signals'
import { mergeClassNames } from '../mergeClassNames'

const corners = { sm: 'rounded-vm-xs', md: 'rounded-vm-md', lg: 'rounded-vm-xl', full: 'rounded-full', none: '' }

interface SkeletonProps {
  className?: string
  rounded?: keyof typeof corners
}

export function Skeleton({ className, rounded = 'md' }: SkeletonProps) {
  const still = useReducedMotion()
  return (
    <span
      aria-hidden
      className={mergeClassNames('relative block overflow-hidden bg-(--vm-skeleton)', corners[rounded], className)}
    >
      {!still && (
        <span
          className="absolute inset-0 animate-[vm-shimmer_1.8s_cubic-bezier(0.4,0,0.2,1)_infinite]"
          style={{
            background: 'linear-gradient(90deg, transparent 15%, rgb(var(--vm-ink-rgb) / 10%) 50%, transparent 85%)',
          }}
        />
      )}
    </span>
  )
}
