import type { TabId } from '@/core/nav/navEntry'
import { hasScreen } from '../hasScreen'
import { tabs } from '../mounts'

export function TabSkeleton({ tab }: { tab: TabId }) {
  const Skeleton = tabs[tab]?.Skeleton
  return Skeleton && <Skeleton hasScreen={hasScreen} />
}
