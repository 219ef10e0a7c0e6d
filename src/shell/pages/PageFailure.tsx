import type { FailureProps } from '@/core/launch/lateComponent'
import { useNavStack } from '@/core/nav/navStack'
import { ScreenFailure } from '@/ui/surfaces/ScreenFailure'

/** Most pages have no tab bar, so the failure screen of a page also offers a back button. */
export function PageFailure({ trouble, onRetry }: FailureProps) {
  const back = useNavStack(nav => nav.back)
  return <ScreenFailure trouble={trouble} onRetry={onRetry} onBack={() => back()} />
}
