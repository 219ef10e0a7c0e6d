/*
 * Draws one button for each entry of a fixed list and reports the mode of the one that is tapped.
 * It knows nothing of the figure: the card or gallery around it adds that in its own `onAsk`.
 */
import { Icon } from '@/ui/icons/Icon'
import type { IconName } from '@/ui/icons/iconArt'
import type { FigureMode } from '../chat/questionContext'

/**
 * The order here is the order on the screen. Each `mode` is also the React key, so it must be
 * unique, and two entries fill the single row of the two-column grid.
 */
const figureAskModes: { mode: FigureMode; text: string; icon: IconName; tone: string }[] = [
  { mode: 'simple', text: 'ساده توضیح بده', icon: 'bulb', tone: 'text-brand-text' },
  { mode: 'konkur', text: 'نکته‌های کنکوری', icon: 'target', tone: 'text-violet' },
]

interface FigureAskActionsProps {
  /**
   * Applies to both buttons at once.
   */
  disabled: boolean
  onAsk: (mode: FigureMode) => void
}

/** The two questions that the student can ask about a figure with one tap. */
export function FigureAskActions({ disabled, onAsk }: FigureAskActionsProps) {
  return (
    <div role="group" data-final aria-label="دربارهٔ این شکل بپرس" className="grid grid-cols-2 gap-2">
      {figureAskModes.map(({ mode, text, icon, tone }) => (
        <button
          key={mode}
          type="button"
          disabled={disabled}
          className="press-98 flex h-10 items-center justify-center gap-1.5 rounded-vm-md bg-raised px-2 font-bold text-[12.5px] text-ink inset-ring inset-ring-line-strong hover:bg-hover disabled:pointer-events-none disabled:opacity-40"
          onClick={() => onAsk(mode)}
        >
          <Icon name={icon} size={15} className={tone} />
          <span className="label-middle">{text}</span>
        </button>
      ))}
    </div>
  )
}
