import type { TabId } from '@/core/nav/navEntry'

export const tabOrder: readonly TabId[] = ['home', 'study', 'library', 'profile']

/** Returns the unmounted tab that is nearest to the active one. */
export function nextTabToBuild(built: readonly TabId[], active: TabId): TabId | undefined {
  const distance = (tab: TabId) => Math.abs(tabOrder.indexOf(tab) - tabOrder.indexOf(active))
  return tabOrder.filter(tab => !built.includes(tab)).sort((one, other) => distance(one) - distance(other))[0]
}
