import { Icon } from '@/ui/icons/Icon'
import { mergeClassNames } from '@/ui/mergeClassNames'

interface FigureUnavailableProps {
  /** Without it no other try is offered. */
  onRetry?: () => void
  compact?: boolean
}

/** Fills the frame of a figure whose picture can't be had. */
export const FigureUnavailable = ({ onRetry, compact }: FigureUnavailableProps) => (
  <span className="flex size-full flex-col items-center justify-center gap-2 text-mut">
    <span className="grid size-9 place-items-center rounded-full bg-raised text-faint">
      <Icon name="image" size={compact ? 18 : 20} />
    </span>
    <span className={mergeClassNames('font-semibold', compact ? 'text-[11px]' : 'text-[12.5px]')}>
      تصویر الان در دسترس نیست
    </span>
    {onRetry && (
      <button type="button" className="press-96 px-3 py-1.5 font-bold text-[12.5px] text-brand-text" onClick={onRetry}>
        دوباره امتحان کن
      </button>
    )}
  </span>
)
