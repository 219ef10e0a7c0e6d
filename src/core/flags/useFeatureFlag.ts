import { useEffect, useSyncExternalStore } from 'react'
import { onAppResume } from '../android/appLifecycle'
import {
  areAccountFlagsKnown,
  type FeatureFlag,
  fetchFeatureFlags,
  flagDefaults,
  getFlagScope,
  isFeatureEnabled,
  setFlagScope,
  subscribeFlags,
} from './featureFlags'

export const useFeatureFlag = (flag: FeatureFlag): boolean =>
  useSyncExternalStore(
    subscribeFlags,
    () => isFeatureEnabled(flag),
    () => flagDefaults[flag],
  )

export const useAccountFlagsKnown = () =>
  useSyncExternalStore(subscribeFlags, areAccountFlagsKnown, areAccountFlagsKnown)

/** While a student is signed in, the account's flags apply. */
export function useAccountFlagScope(userId: string | null | undefined) {
  useEffect(() => {
    if (!userId) return
    setFlagScope('account')
    fetchFeatureFlags('account')
    return () => setFlagScope('device')
  }, [userId])
}

/** Keeps the device's flags fresh while nobody is signed in. */
export function useDeviceFlagRefresh() {
  useEffect(() => {
    const refresh = () => {
      if (getFlagScope() === 'device' && document.visibilityState === 'visible') fetchFeatureFlags('device')
    }
    refresh()
    document.addEventListener('visibilitychange', refresh)
    window.addEventListener('online', refresh)
    const stopResume = onAppResume(refresh)
    return () => {
      document.removeEventListener('visibilitychange', refresh)
      window.removeEventListener('online', refresh)
      stopResume()
    }
  }, [])
}
