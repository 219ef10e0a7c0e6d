import { Icon } from '@/ui/icons/Icon'
import { mergeClassNames } from '@/ui/mergeClassNames'

/** The circle that says whether its row or card is chosen. */
export const PickMark = ({ on, className }: { on: boolean; className?: string }) => (
  <span
    aria-hidden="true"
    className={mergeClassNames(
      'grid size-6 shrink-0 place-items-center rounded-full transition-colors duration-200',
      on ? 'bg-brand text-on-brand' : 'inset-ring-2 inset-ring-line-strong',
      className,
    )}
  >
    {on && <Icon name="check" size={14} strokeWidth={3.2} />}
  </span>
)
