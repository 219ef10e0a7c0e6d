import type { TabId } from '@/core/nav/navEntry'
import type { IconName } from '@/ui/icons/iconArt'

export interface NavItem {
  id: TabId
  label: string
  icon: IconName
}

/** In reading order. In the bar, the ask button stands in their middle. */
export const navItems: readonly NavItem[] = [
  { id: 'home', label: 'خانه', icon: 'home' },
  { id: 'study', label: 'مطالعه', icon: 'timer' },
  { id: 'library', label: 'کتابخانه', icon: 'book' },
  { id: 'profile', label: 'پروفایل', icon: 'user' },
]

export const askLabel = 'بپرس از dazo'
