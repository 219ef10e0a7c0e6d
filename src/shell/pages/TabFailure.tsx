import { useEffect } from 'react'
import type { FailureProps } from '@/core/launch/lateComponent'
import { leaveUnprovenBundle } from '@/core/updates/leaveUnprovenBundle'
import { ScreenFailure } from '@/ui/surfaces/ScreenFailure'

/**
 * Fills a tab or a page that could not be fetched or drawn. The phone has all of a bundle's files, so a file that doesn't
 * come is as much the bundle's fault as an error in it.
 */
export function TabFailure(props: FailureProps & { onBack?: () => void }) {
  useEffect(() => void leaveUnprovenBundle(), [])
  return <ScreenFailure {...props} />
}
