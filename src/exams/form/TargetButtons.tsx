import { toPersianDigits } from '@/core/format/persian'
import { mergeClassNames } from '@/ui/mergeClassNames'

interface TargetButtonsProps {
  /** Percentages. Null stands for no target yet. */
  targets: readonly (number | null)[]
  value: number | null
  onPick: (target: number | null) => void
}

export const TargetButtons = ({ targets, value, onPick }: TargetButtonsProps) => (
  <div className="flex gap-1.5">
    {targets.map(target => (
      <button
        key={target}
        type="button"
        aria-pressed={target === value}
        onClick={() => onPick(target)}
        className={mergeClassNames(
          'press-95 h-11 min-w-0 flex-1 rounded-vm-md font-extrabold text-[13.5px]',
          target === value
            ? 'bg-brand-quiet text-brand-text inset-ring-[1.5px] inset-ring-brand'
            : 'bg-surf text-mut inset-ring inset-ring-line-strong hover:text-ink',
        )}
      >
        {target === null ? 'بعداً' : `${toPersianDigits(target)}٪`}
      </button>
    ))}
  </div>
)
