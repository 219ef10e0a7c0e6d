/*
 * Prints one centred line with the app's name, the bundle's version and, inside the Android app,
 * what the phone reports about the installation. The hook starts with null, so the first render
 * shows the bundle alone. Once both answers are in, the state is set in one go and versionParts
 * adds what they bring.
 */
import { useEffect, useState } from 'react'
import { readAppInfo } from '@/core/android/appInfo'
import { installStoreLabels } from '@/core/android/installStores'
import { getInstallStore, type InstallStore, isNativeAndroid } from '@/core/android/platform'
import { appVersion } from '@/core/appVersion'
import { toPersianDigits } from '@/core/format/persian'

interface InstalledApp {
  version: string | null
  store: InstallStore | null
}

export function AppVersionLine() {
  const installed = useInstalledApp()
  return (
    <p className="text-center text-[12px] text-faint tabular-nums">{versionParts(appVersion, installed).join(' · ')}</p>
  )
}

export function versionParts(bundle: string, installed: InstalledApp | null) {
  const parts = ['ولمور', `نسخهٔ ${toPersianDigits(bundle)}`]
  // Bundle 2.1 in app 2.0 shows both; equal versions are shown once, and an unread one is left
  // out.
  if (installed?.version && installed.version !== bundle) parts.push(`اپ ${toPersianDigits(installed.version)}`)
  if (installed?.store) parts.push(installStoreLabels[installed.store])
  return parts
}

/** The Android app around this bundle; null in a browser, and until the phone has answered. */
function useInstalledApp() {
  const [installed, setInstalled] = useState<InstalledApp | null>(null)
  useEffect(() => {
    if (!isNativeAndroid()) return
    let isGone = false
    // A failed version read turns into null, so the store can still be shown.
    const asked = [
      readAppInfo()
        .then(({ version }) => version)
        .catch(() => null),
      getInstallStore(),
    ] as const
    void Promise.all(asked).then(([version, store]) => {
      if (!isGone) setInstalled({ version, store })
    })
    return () => {
      isGone = true
    }
  }, [])
  return installed
}
