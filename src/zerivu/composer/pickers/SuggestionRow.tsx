/*
 * Shows suggestions in one of two layouts: a grid of tiles with large icons, or a row of chips
 * that can begin with a lead button. A tap passes the id of the suggestion to the parent, which
 * decides what to do with it. The container drives the entrance of its children, and its key is
 * built from the ids, so a changed set is mounted again and the entrance replays.
 */
import { coachAttr } from '@/ui/activity/coachTarget'
import { Icon } from '@/ui/icons/Icon'
import type { IconName } from '@/ui/icons/iconArt'
import { mergeClassNames } from '@/ui/mergeClassNames'
import { m } from '@/ui/motion/m'
import { fadeUp, staggerList } from '@/ui/motion/presets'

export interface Suggestion {
  /**
   * Must be unique within a set: it is the React key of the item, a part of the container's key
   * and what onPick receives.
   */
  id: string
  label: string
  icon?: IconName
  /** A tap sends it, which costs velmor. Without this it is only written into the composer. */
  isSent?: boolean
}

interface SuggestionRowProps {
  items: readonly Suggestion[]
  onPick: (id: string) => void
  /** A button before the suggestions, which opens all of them. */
  lead: { label: string; onOpen: () => void } | null
}

const chip =
  'press-96 flex h-9.5 shrink-0 items-center gap-1.5 whitespace-nowrap rounded-full bg-surf/90 px-3.5 font-extrabold text-[12.5px] text-ink shadow-vm-card inset-ring inset-ring-line backdrop-blur-xl hover:bg-raised in-data-solid:bg-surf in-data-solid:backdrop-blur-none'
/**
 * Created once, outside the component, so each render passes the same object. The items name no
 * state of their own: they take "hidden" and "show" from the container and play fadeUp
 * accordingly.
 */
const entrance = staggerList(0.05)

/** What the student can ask for with one tap. */
export function SuggestionRow({ items, onPick, lead }: SuggestionRowProps) {
  // A lead button alone is enough to show the row. Without it and without items, nothing is
  // rendered, not even the padding.
  if (!items.length && !lead) return null
  // One icon among the items is enough for the grid, and then every item becomes a tile. A lead
  // button rules the grid out, since it is drawn as a chip. For example, three items with icons
  // and no lead fill one line of three tiles, while the same three with a lead become chips in a
  // row.
  const isGrid = !lead && items.some(({ icon }) => icon)
  return (
    <m.div
      {...coachAttr('zerivu.suggest')}
      // Another set of suggestions enters anew.
      key={items.map(({ id }) => id).join('\n')}
      variants={entrance}
      initial="hidden"
      animate="show"
      className={isGrid ? 'grid grid-cols-3 gap-2' : 'swipe-row -mx-3 -my-2 gap-2 px-3 py-2'}
    >
      {lead && (
        <button
          {...coachAttr('zerivu.actions')}
          type="button"
          onClick={lead.onOpen}
          className={mergeClassNames(chip, 'text-brand-text')}
        >
          <Icon name="sparkle" size={15} />
          <span className="label-middle">{lead.label}</span>
          <Icon name="chev" size={13} strokeWidth={2.4} />
        </button>
      )}
      {items.map(({ id, label, icon, isSent }, index) => (
        <m.div key={id} variants={fadeUp} className="grid min-w-0 shrink-0">
          {isGrid ? (
            <StarterTile label={label} icon={icon} onClick={() => onPick(id)} />
          ) : (
            <button
              type="button"
              data-final={isSent}
              onClick={() => onPick(id)}
              className={mergeClassNames(
                chip,
                !lead && index === 0 && 'text-brand-text inset-ring-[1.5px] inset-ring-brand/55',
              )}
            >
              {icon && <Icon name={icon} size={15} className="text-mut" />}
              <span className="label-middle">{label}</span>
            </button>
          )}
        </m.div>
      ))}
    </m.div>
  )
}

/**
 * The label truncates within its third of the width. The circle is drawn even for a suggestion
 * without an icon, so the labels of neighbouring tiles stay at the same height.
 */
const StarterTile = ({ label, icon, onClick }: Pick<Suggestion, 'label' | 'icon'> & { onClick: () => void }) => (
  <button
    type="button"
    onClick={onClick}
    className="press-98 flex h-19 flex-col items-center justify-center gap-1.5 rounded-vm-lg bg-surf/90 px-1 shadow-vm-card inset-ring inset-ring-line backdrop-blur-xl hover:bg-raised in-data-solid:bg-surf in-data-solid:backdrop-blur-none"
  >
    <span className="grid size-8 place-items-center rounded-full bg-brand-quiet text-brand-text">
      {icon && <Icon name={icon} size={16} strokeWidth={2.2} />}
    </span>
    <span className="max-w-full truncate font-extrabold text-[12px] text-ink">{label}</span>
  </button>
)
