import type { TabId } from '@/core/nav/navEntry'
import { tabs } from '../mounts'
import { hasScreen } from '../root/hasScreen'

export function TabSkeleton({ tab }: { tab: TabId }) {
  const Skeleton = tabs[tab]?.Skeleton
  return Skeleton && <Skeleton hasScreen={hasScreen} />
}
