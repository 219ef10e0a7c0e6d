/*
 * Picks a tab's icon for both bars: the `timer` item gets the live ring, the others a plain icon,
 * with thicker strokes when active.
 */
import { Icon } from '@/ui/icons/Icon'
import type { NavItem } from './navItems'
import { TimerRingIcon } from './TimerRingIcon'

export function NavIcon({ item, isActive }: { item: NavItem; isActive: boolean }) {
  const strokeWidth = isActive ? 2.5 : 2
  return item.icon === 'timer' ? (
    <TimerRingIcon active={isActive} strokeWidth={strokeWidth} />
  ) : (
    <Icon name={item.icon} size={20} strokeWidth={strokeWidth} />
  )
}
