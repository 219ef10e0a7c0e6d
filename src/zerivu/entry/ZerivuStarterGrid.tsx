/*
 * Lays out a list of shortcut buttons in a grid of three columns, in the order given. It keeps no
 * state, and each button runs the onClick of its own entry.
 */
import { Icon } from '@/ui/icons/Icon'
import type { IconName } from '@/ui/icons/iconArt'

export interface Starter {
  /**
   * Used as the React key, so it has to be unique within the grid.
   */
  id: string
  icon: IconName
  /**
   * Stays on one line and is cut with an ellipsis when it is wider than its cell.
   */
  label: string
  onClick: () => void
}

/** Questions to begin with, three in a row. */
export function ZerivuStarterGrid({ starts }: { starts: readonly Starter[] }) {
  return (
    <div className="grid grid-cols-3 gap-2">
      {starts.map(({ id, icon, label, onClick }) => (
        <button
          key={id}
          type="button"
          onClick={onClick}
          className="press-98 flex h-17.75 min-w-0 flex-col items-center justify-center gap-1.5 rounded-vm-lg bg-ink/4 px-0.5 hover:bg-ink/7"
        >
          <span className="grid size-7.5 place-items-center rounded-full bg-ember-quiet text-ember-text">
            <Icon name={icon} size={15} strokeWidth={2.2} />
          </span>
          <span className="max-w-full truncate font-extrabold text-[11.5px] text-ink">{label}</span>
        </button>
      ))}
    </div>
  )
}
