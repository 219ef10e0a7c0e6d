import { useSyncExternalStore } from 'react'
import {
  firstLaunchState,
  getLaunchState,
  launchLabel,
  launchProgressAt,
  subscribeLaunchState,
} from '@/core/launch/launchProgress'
import { LaunchSplash } from './LaunchSplash'

/** Connects the splash to the launch state. Its first render matches the static page, so that it can be hydrated. */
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
