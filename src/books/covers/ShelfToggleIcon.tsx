import { Icon } from '@/ui/icons/Icon'
import { mergeClassNames } from '@/ui/mergeClassNames'
import { useChangeCount } from '@/ui/motion/useChangeCount'
import css from './shelfMotion.module.css'

/** The badge on a cover's corner: a plus, or a check once the book is on the shelf. */
export function ShelfToggleIcon({ on, size = 24 }: { on: boolean; size?: number }) {
  const changes = useChangeCount(on)
  const glyph = Math.round(0.54 * size)
  // Each step onto the shelf sends out a ring, which runs to its end whatever follows.
  const rings = (on ? [changes - 2, changes] : [changes - 1]).filter(change => change > 0)
  return (
    <span aria-hidden className="relative inline-block" style={{ width: size, height: size }}>
      {rings.map(change => (
        <span key={`ring ${change}`} className={css.ring} />
      ))}
      <span key={changes} className={mergeClassNames(css.badge, on && css.on, changes > 0 && css.spring)}>
        {on ? (
          <svg
            width={glyph}
            height={glyph}
            viewBox="0 0 24 24"
            fill="none"
            stroke="currentColor"
            strokeWidth="3.2"
            strokeLinecap="round"
            strokeLinejoin="round"
          >
            <path d="M5 12.5 10 17 19 7" pathLength="1" />
          </svg>
        ) : (
          <Icon name="plus" size={glyph} strokeWidth={3} />
        )}
      </span>
    </span>
  )
}
