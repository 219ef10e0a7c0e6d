/*
 * Draws a 24px round remove button whose invisible edge adds 8px on each side, making a target of
 * 40px. Presses reach the caller through `takingRow`, not directly.
 */
import { takingRow } from '@/ui/activity/strayTaps'
import { Icon } from '@/ui/icons/Icon'
import { mergeClassNames } from '@/ui/mergeClassNames'

interface RemoveButtonProps {
  label: string
  disabled: boolean
  onClick: () => void
  className?: string
}

/** Takes something out of the question. It can be hit a little beyond its edge. */
export const RemoveButton = ({ label, disabled, onClick, className }: RemoveButtonProps) => (
  <button
    type="button"
    aria-label={label}
    title={label}
    disabled={disabled}
    data-final
    onClick={takingRow(onClick, 'final')}
    className={mergeClassNames(
      'press-92 relative grid size-6 shrink-0 place-items-center rounded-full text-mut after:absolute after:-inset-2 hover:text-ink disabled:pointer-events-none',
      className,
    )}
  >
    <Icon name="x" size={13} strokeWidth={2.6} />
  </button>
)
