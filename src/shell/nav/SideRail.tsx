/*
 * Shows the same items and ask button as the bottom bar, stacked vertically and without badges. It
 * holds no state either: `active` places the pill and marks the current tab, and presses go back
 * through the callbacks.
 */
import { coachAttr } from '@/ui/activity/coachTarget'
import { AskButton } from './AskButton'
import type { NavProps } from './NavBar'
import { NavIcon } from './NavIcon'
import { navItems } from './navItems'
import styles from './sideRail.module.css'

/** The rail at the right edge of wide screens. */
export function SideRail({ active, onChange, onAI, aiActive }: NavProps) {
  // The pill moves down 64px per tab, 128px for index 2, so the stylesheet's tab spacing has to
  // match.
  const index = navItems.findIndex(item => item.id === active)
  return (
    <nav dir="rtl" aria-label="ناوبری" className={styles.rail}>
      <AskButton onAsk={onAI} isActive={aiActive} className="rounded-[18px]" />
      <div className={styles.tabs}>
        <div className={styles.pill} style={{ translate: `0 ${64 * index}px` }} />
        {navItems.map(item => (
          <button
            key={item.id}
            type="button"
            className={styles.tab}
            aria-current={item.id === active ? 'page' : undefined}
            onClick={() => onChange(item.id)}
            {...coachAttr(`nav.${item.id}`)}
          >
            <NavIcon item={item} isActive={item.id === active} />
            {item.label}
          </button>
        ))}
      </div>
    </nav>
  )
}
