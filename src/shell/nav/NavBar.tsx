/*
 * Draws the tabs from right to left, with the ask button in a gap between the two halves of the
 * list. The active tab's position moves a highlight pill behind the buttons, and a press only
 * reports the tab's id, so the pill moves once the parent passes a new `active`. While the tutor
 * is open the bar drops to a lower z-index.
 */
import { Fragment } from 'react'
import type { TabId } from '@/core/nav/navEntry'
import { coachAttr } from '@/ui/activity/coachTarget'
import { AskButton } from './AskButton'
import { NavIcon } from './NavIcon'
import styles from './navBar.module.css'
import { navItems } from './navItems'

export interface NavProps {
  active: TabId
  onChange: (tab: TabId) => void
  /** Opens the tutor. */
  onAI: () => void
  /** The tutor is open. */
  aiActive: boolean
}

interface NavBarProps extends NavProps {
  /** Makes the bar opaque, for devices on which a blurred background is too slow. */
  solid: boolean
  /**
   * A tab without an entry gets no badge. The text is also added to the button's `aria-label`, in
   * parentheses.
   */
  badges: Partial<Record<TabId, string>>
}

/** The floating bar of narrow screens. CSS derives its shape from its width, so no script has to measure it. */
export function NavBar({ active, onChange, onAI, aiActive, solid, badges }: NavBarProps) {
  // `active` must be the id of an item: -1 would push the pill one width to the right, off the
  // first tab.
  const index = navItems.findIndex(item => item.id === active)
  // Tabs past the middle also lie beyond the ask button's gap. With four tabs, index 1 gives -100%
  // and no gap, while index 2 gives -200% minus one `--slot`.
  const slots = index >= navItems.length / 2 ? 1 : 0
  return (
    <nav
      dir="rtl"
      aria-label="ناوبری"
      className={styles.frame}
      style={{ bottom: 'calc(18px + var(--study-safe-area-bottom))', maxWidth: 480, zIndex: aiActive ? 60 : 80 }}
    >
      <div className={styles.bar}>
        <div className={styles.shade} />
        <div className={styles.ground} data-solid={solid || undefined} />
        <NotchEdge />
        <div className={styles.pill} style={{ translate: `calc(${-100 * index}% - ${slots} * var(--slot))` }} />
        {navItems.map((item, place) => (
          <Fragment key={item.id}>
            {place === navItems.length / 2 && (
              <div className={styles.slot}>
                <div className="vm-ai-float absolute -top-[54px] left-[3px]">
                  <AskButton onAsk={onAI} isActive={aiActive} className="rounded-full" />
                </div>
              </div>
            )}
            <button
              type="button"
              className={styles.tab}
              aria-label={badges[item.id] ? `${item.label} (${badges[item.id]})` : item.label}
              aria-current={item.id === active ? 'page' : undefined}
              onClick={() => onChange(item.id)}
              {...coachAttr(`nav.${item.id}`)}
            >
              <NavIcon item={item} isActive={item.id === active} />
              {badges[item.id] && <span className={styles.badge}>{badges[item.id]}</span>}
            </button>
          </Fragment>
        ))}
      </div>
    </nav>
  )
}

const hairline = 'var(--study-nav-hairline)'
/**
 * Offset in percent, colour and opacity. The offsets double as React keys, so they must differ.
 */
const edgeStops = [
  [0, hairline, 0.14],
  [20, hairline, 0.22],
  [40, 'var(--vm-ember)', 0.38],
  [50, 'var(--vm-ember)', 0.6],
  [60, 'var(--vm-ember)', 0.38],
  [80, hairline, 0.22],
  [100, hairline, 0.14],
] as const

/**
 * The gradient spans the path's width of 124, so its brightest stop, at 50%, falls on x = 62, the
 * lowest point of the curve.
 */
function NotchEdge() {
  return (
    <svg className={styles.edge} width="124" height="34" viewBox="0 0 124 34" fill="none" aria-hidden>
      <linearGradient id="nav-notch-edge">
        {edgeStops.map(([offset, color, opacity]) => (
          <stop key={offset} offset={`${offset}%`} stopColor={color} stopOpacity={opacity} />
        ))}
      </linearGradient>
      <path d="M0 .5C30 .5 36 34 62 34S94 .5 124 .5" stroke="url(#nav-notch-edge)" strokeWidth="1.5" />
    </svg>
  )
}
