import { Capacitor } from '@capacitor/core'
import { useEffect, useState } from 'react'
import { version } from '../../../package.json'
import { settings } from '../settings'
import { AppUpdate } from './appUpdate'

/** The version of the web bundle. It stands in package.json alone, so that a release can't raise only one of two. */
export const appVersion = version

export type DistributionChannel = 'web' | 'direct' | 'bazaar' | 'myket'
export type InstallStore = 'bazaar' | 'myket'

export const bazaarPackageId = 'com.farsitel.bazaar'
export const myketPackageId = 'ir.mservices.market'

export const brandInfo = {
  operator: 'تیم ولمور',
  brand: 'ولمور',
  website: settings.siteAddress,
  app: settings.webAddress,
  androidPackage: settings.androidPackage,
  bale: settings.baleLink,
  baleLabel: settings.baleHandle,
}

export const supportChannels = [
  { id: 'bale', label: 'پیام‌رسان بله', value: brandInfo.baleLabel, href: brandInfo.bale, ltr: true },
]

/** Returns 'web', 'android' or 'ios'. */
export const platformName = () => Capacitor.getPlatform()

/** True inside the native shell. */
export const isNativePlatform = () => Capacitor.isNativePlatform()

export const isNativeAndroid = () => isNativePlatform() && platformName() === 'android'

/** Returns false on the first render, even on Android, so that the render matches the static HTML. */
export function useIsNativeAndroid(): boolean {
  const [android, setAndroid] = useState(false)
  useEffect(() => setAndroid(isNativeAndroid()), [])
  return android
}

let installStore: Promise<InstallStore | null> | undefined

/** Returns the app store that installed the app, or null. The shell is asked once and the result is cached. */
export function getInstallStore(): Promise<InstallStore | null> {
  installStore ??= askInstallStore()
  return installStore
}

async function askInstallStore(): Promise<InstallStore | null> {
  if (!isNativePlatform()) return null
  try {
    const { store } = await AppUpdate.getInstallSource()
    return store === 'bazaar' || store === 'myket' ? store : null
  } catch {
    return null
  }
}

let distributionChannel: Promise<DistributionChannel> | undefined

export function getDistributionChannel(): Promise<DistributionChannel> {
  distributionChannel ??= findDistributionChannel()
  return distributionChannel
}

async function findDistributionChannel(): Promise<DistributionChannel> {
  if (!isNativePlatform()) return 'web'
  const store = await getInstallStore()
  if (store) return store
  const { channel } = settings
  if (channel === 'direct' || channel === 'bazaar' || channel === 'myket') return channel
  try {
    const { installer } = await AppUpdate.getInstallSource()
    if (installer === bazaarPackageId) return 'bazaar'
    if (installer === myketPackageId) return 'myket'
  } catch {}
  return 'direct'
}

/** Returns whether an app store installed the app. It is false until the shell has replied. */
export function useInstalledFromStore(): boolean {
  const [installed, setInstalled] = useState(false)
  useEffect(() => {
    let left = false
    getInstallStore().then(store => {
      if (!left) setInstalled(store !== null)
    })
    return () => {
      left = true
    }
  }, [])
  return installed
}
