import { Capacitor } from '@capacitor/core'
import { useEffect, useState } from 'react'
import { settings } from '../settings'
import { AppUpdate } from './appUpdate'

export type DistributionChannel = 'web' | 'direct' | 'bazaar' | 'myket'
export type InstallStore = 'bazaar' | 'myket'

export const bazaarPackageId = 'com.farsitel.bazaar'
export const myketPackageId = 'ir.mservices.market'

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
