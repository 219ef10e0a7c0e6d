import type { FailureProps } from '@/core/launch/lateComponent'
import { useNavStack } from '@/core/nav/navStack'
import { TabFailure } from './TabFailure'

/** Most pages have no tab bar, so the failure screen of a page also offers a back button. */
export function PageFailure({ trouble, onRetry }: FailureProps) {
  const back = useNavStack(nav => nav.back)
  return <TabFailure trouble={trouble} onRetry={onRetry} onBack={() => back()} />
}
