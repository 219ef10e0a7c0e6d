import type { TabId } from '@/core/nav/navEntry'

export const tabOrder: readonly TabId[] = ['home', 'study', 'library', 'profile']

/** Returns the unmounted tab that is nearest to the active one. */
export function nextTabToBuild(built: readonly TabId[], active: TabId): TabId | undefined {
  const distance = (tab: TabId) => Math.abs(tabOrder.indexOf(tab) - tabOrder.indexOf(active))
  return tabOrder.filter(tab => !built.includes(tab)).sort((one, other) => distance(one) - distance(other))[0]
}

/** Returns true if the tab can't come into view while the strip scrolls from the settled tab to the active one. */
export function isFarTab(index: number, settled: number, active: number) {
  return index < Math.min(settled, active) - 1 || index > Math.max(settled, active) + 1
}
