/*
 * A round-the-clock entry to the tutor, shared by the bottom bar and the side rail. It keeps no
 * state: the caller says whether the tutor is open, which sets both `aria-pressed` and the slight
 * enlargement.
 */
import { coachAttr } from '@/ui/activity/coachTarget'
import { SparkIcon } from '@/ui/brand/SparkIcon'
import { mergeClassNames } from '@/ui/mergeClassNames'
import { askLabel } from './navItems'

interface AskButtonProps {
  onAsk: () => void
  /** The tutor is open. */
  isActive: boolean
  /**
   * Merged last. The button sets no corner radius itself, so each caller gives its own.
   */
  className?: string
}

export function AskButton({ onAsk, isActive, className }: AskButtonProps) {
  return (
    <button
      type="button"
      aria-label={askLabel}
      aria-pressed={isActive}
      onClick={onAsk}
      className={mergeClassNames(
        'pointer-events-auto grid size-[54px] place-items-center bg-grad-ember text-on-brand shadow-vm-ember',
        'transition-[scale] duration-300 ease-snappy active:scale-[0.92]',
        isActive && 'scale-[1.04]',
        className,
      )}
      {...coachAttr('nav.ai')}
    >
      <SparkIcon size={26} />
    </button>
  )
}
