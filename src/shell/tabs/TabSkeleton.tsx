/*
 * Renders the skeleton that the tab's entry in `tabs` supplies.
 */
import type { TabId } from '@/core/nav/navEntry'
import { tabs } from '../mounts'

export function TabSkeleton({ tab }: { tab: TabId }) {
  const { Skeleton } = tabs[tab]
  return <Skeleton />
}
