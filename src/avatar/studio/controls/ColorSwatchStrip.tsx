/*
 * Draws a sideways-scrolling row of round colour buttons and reports the index of the tapped one.
 * It holds no state: `value` marks the chosen swatch, and `free` and `unlocked` decide which ones
 * carry the coin. A special colour can still be tapped, so what choosing it costs is the caller's
 * business.
 */
import { AfarinCoin } from '@/ui/brand/AfarinCoin'
import { Icon } from '@/ui/icons/Icon'
import { mergeClassNames } from '@/ui/mergeClassNames'
import { avatarPaletteColors, avatarPaletteNames } from '../../data/avatar'

interface ColorSwatchStripProps {
  label: string
  /**
   * An index into `colors`, not a colour. A number outside the list leaves every swatch unmarked.
   */
  value: number
  /**
   * The colour strings double as React keys, so a list must not repeat one.
   */
  colors?: readonly string[]
  /**
   * Matched to `colors` by index. Where a name is missing, the screen reader hears a numbered
   * option counted from one, so index 2 is read as option 3.
   */
  names?: readonly string[]
  /** The places of the colours that need no item; without a list all are free. */
  free?: readonly number[]
  /** The student owns the special colours. */
  unlocked?: boolean
  /** Nothing in the look shows the colour. */
  muted?: boolean
  onChange: (index: number) => void
}

export function ColorSwatchStrip({
  label,
  value,
  colors = avatarPaletteColors,
  names = avatarPaletteNames,
  free,
  unlocked = false,
  muted = false,
  onChange,
}: ColorSwatchStripProps) {
  return (
    <div
      data-base-ui-swipe-ignore=""
      className={mergeClassNames(
        'swipe-row -mx-4.5 gap-2.5 overscroll-x-contain px-4.5 py-1 transition-opacity',
        muted && 'opacity-45',
      )}
    >
      {colors.map((color, index) => {
        // With `free` as [0, 1] and nothing unlocked, index 3 is special and index 1 is not.
        // Testing for undefined keeps a missing list apart from an empty one: without a list no
        // colour is special, with an empty list all are.
        const isSpecial = !unlocked && free !== undefined && !free.includes(index)
        const isChosen = index === value
        return (
          <button
            key={color}
            type="button"
            aria-label={`${label}، ${names[index] ?? `گزینهٔ ${index + 1}`}${isSpecial ? '، از رنگ‌های ویژه' : ''}`}
            aria-pressed={isChosen}
            onClick={() => onChange(index)}
            className={mergeClassNames(
              'press-98 relative grid size-10 shrink-0 place-items-center rounded-full',
              isChosen
                ? 'shadow-[0_0_0_2px_var(--study-bg-elev),0_0_0_4px_var(--ring)]'
                : 'inset-ring inset-ring-black/15',
              isSpecial ? '[--ring:var(--vm-gold)]' : '[--ring:var(--vm-brand-text)]',
            )}
            style={{ backgroundColor: color }}
          >
            {isChosen && (
              <span className="grid size-5 place-items-center rounded-full bg-black/45 text-white">
                <Icon name="check" size={12} strokeWidth={3.2} />
              </span>
            )}
            {isSpecial && (
              <span className="absolute -top-0.5 -left-0.5">
                <AfarinCoin size={15} />
              </span>
            )}
          </button>
        )
      })}
    </div>
  )
}
