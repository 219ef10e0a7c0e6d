import type { TabId } from '@/core/nav/navEntry'

export const tabOrder: readonly TabId[] = ['home', 'study', 'library', 'profile']

/** The tab to build next: the nearest to the one shown that is not there yet. */
export function nextTabToBuild(built: readonly TabId[], active: TabId): TabId | undefined {
  const distance = (tab: TabId) => Math.abs(tabOrder.indexOf(tab) - tabOrder.indexOf(active))
  return tabOrder.filter(tab => !built.includes(tab)).sort((one, other) => distance(one) - distance(other))[0]
}

/** A tab that lies so far from where the strip rests and where it goes that a glide does not show it. */
export function isFarTab(index: number, settled: number, active: number) {
  return index < Math.min(settled, active) - 1 || index > Math.max(settled, active) + 1
}
