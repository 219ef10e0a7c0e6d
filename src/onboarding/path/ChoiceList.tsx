/*
 * Draws a column of buttons of which at most one is meant to be chosen, for items of whatever
 * type. The caller owns the choice: it passes the selected key in, and a press only reports the
 * item back through onSelect. What a row shows comes from the getters and the optional render
 * functions.
 */
import type { ReactNode } from 'react'
import { mergeClassNames } from '@/ui/mergeClassNames'
import { choiceIconLook, choiceLook } from './choiceLooks'
import { PickMark } from './PickMark'

interface ChoiceListProps<Item> {
  items: readonly Item[]
  /**
   * Serves both as the React key and for the comparison with selected, so it must be unique within
   * items.
   */
  getKey: (item: Item) => number
  getLabel: (item: Item) => string
  /** The key of the chosen item. */
  selected: number | null
  /**
   * Also called for the row that is already chosen; a second press does not clear the choice.
   */
  onSelect: (item: Item) => void
  /** A line under the label. */
  renderMeta?: (item: Item) => ReactNode
  /**
   * Without it the row has no icon box at all, and the label moves to the start.
   */
  renderIcon?: (item: Item) => ReactNode
  /**
   * Stands in the label's line at the far end, while the meta text spans both columns below.
   */
  renderBadge?: (item: Item) => ReactNode
  className?: string
}

export function ChoiceList<Item>(props: ChoiceListProps<Item>) {
  const { items, getKey, getLabel, selected, onSelect, renderMeta, renderIcon, renderBadge, className } = props
  return (
    <div className={mergeClassNames('flex flex-col gap-2.5', className)}>
      {items.map(item => {
        // Keys are numbers, so a selected of null marks no row.
        const on = getKey(item) === selected
        return (
          <button
            key={getKey(item)}
            type="button"
            aria-pressed={on}
            onClick={() => onSelect(item)}
            className={mergeClassNames(
              'press-98 flex min-h-14 w-full items-center gap-3 rounded-[20px] px-3.5 py-2.5 text-start',
              choiceLook(on),
            )}
          >
            {renderIcon && <span className={choiceIconLook(on)}>{renderIcon(item)}</span>}
            <span className="grid min-w-0 flex-1 grid-cols-[1fr_auto] items-center gap-x-2">
              <span
                className={mergeClassNames(
                  'label-middle text-[16px] leading-7 font-extrabold',
                  on ? 'text-brand-text' : 'text-ink',
                )}
              >
                {getLabel(item)}
              </span>
              {renderMeta && (
                <span className="col-span-2 row-start-2 text-[12.5px] leading-5 text-mut">{renderMeta(item)}</span>
              )}
              {renderBadge && (
                <span className="col-start-2 row-start-1 rounded-full bg-raised px-2.5 text-[11.5px] leading-6 font-bold text-mut">
                  {renderBadge(item)}
                </span>
              )}
            </span>
            <PickMark on={on} />
          </button>
        )
      })}
    </div>
  )
}
