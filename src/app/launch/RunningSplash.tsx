import { useSyncExternalStore } from 'react'
import {
  firstLaunchState,
  getLaunchState,
  launchLabel,
  launchProgressAt,
  subscribeLaunchState,
} from '@/core/launch/launchProgress'
import { LaunchSplash } from './LaunchSplash'

/** The splash, following the launch. It first draws what the static page holds. */
export function RunningSplash() {
  const state = useSyncExternalStore(subscribeLaunchState, getLaunchState, () => firstLaunchState)
  return (
    <LaunchSplash
      readProgress={() => launchProgressAt(getLaunchState(), Date.now())}
      label={launchLabel(state)}
      ready={state.ready}
    />
  )
}
