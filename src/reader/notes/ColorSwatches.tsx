/*
 * Draws one button per palette key and reports the key of the dot that is pressed. It holds no
 * choice itself: the host passes `chosen` back, and that sets `aria-pressed`, from which the ring
 * around the dot is styled.
 */
import { mergeClassNames } from '@/ui/mergeClassNames'
import { type NoteColor, noteColorKeys, noteColors } from '../state/noteColors'

interface ColorSwatchesProps {
  label: string
  /**
   * With null no dot is marked as chosen, since no key equals it.
   */
  chosen: NoteColor | null
  onPick: (color: NoteColor) => void
  className?: string
}

/** The palette as a row of dots, which share the width that the row is given. */
export function ColorSwatches({ label, chosen, onPick, className }: ColorSwatchesProps) {
  return (
    <div role="group" aria-label={label} className={mergeClassNames('flex', className)}>
      {noteColorKeys.map(key => (
        <button
          key={key}
          type="button"
          aria-label={`رنگ ${noteColors[key].label}`}
          aria-pressed={key === chosen}
          onClick={() => onPick(key)}
          className="group grid h-10 min-w-0 flex-1 place-items-center"
        >
          <span
            className="size-4.5 rounded-full border border-ink/25 outline-ink outline-offset-2 group-aria-pressed:outline-2"
            style={{ background: noteColors[key].value }}
          />
        </button>
      ))}
    </div>
  )
}
