import type { NavEntry } from '@/core/nav/navEntry'
import type { GuideScreen } from '@/guides/guideRecords'

const tabScreens = { home: 'home', library: 'library', study: 'focus', profile: 'profile' } as const

/** Returns the guide that belongs to the visible screen, or null if it has none. */
export function guideScreenFor(top: NavEntry | undefined, isTutorOpen: boolean): GuideScreen | null {
  if (isTutorOpen) return 'zerivu'
  if (top?.kind === 'tab') return tabScreens[top.tab]
  if (top?.kind === 'reader') return 'reader'
  return top?.kind === 'studyCrowd' ? 'room' : null
}
