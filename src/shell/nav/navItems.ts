import type { TabId } from '@/core/nav/navEntry'
import type { IconName } from '@/ui/icons/iconArt'

export interface NavItem {
  id: TabId
  label: string
  icon: IconName
}

/** The tabs in reading order. The bottom bar puts the ask button in the middle of them. */
export const navItems: readonly NavItem[] = [
  { id: 'home', label: 'خانه', icon: 'home' },
  { id: 'study', label: 'مطالعه', icon: 'timer' },
  { id: 'library', label: 'کتابخانه', icon: 'book' },
  { id: 'profile', label: 'پروفایل', icon: 'user' },
]

export const askLabel = 'بپرس از dazo'
