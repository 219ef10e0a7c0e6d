import { registerPlugin } from '@capacitor/core'
import type { CapacitorUpdaterPlugin } from '@capgo/capacitor-updater'

/** The part of the published plugin that the app uses. */
type BundleUpdaterPlugin = Pick<
  CapacitorUpdaterPlugin,
  | 'current'
  | 'getDeviceId'
  | 'getLatest'
  | 'getMissingBundleFiles'
  | 'download'
  | 'list'
  | 'set'
  | 'reset'
  | 'delete'
  | 'notifyAppReady'
  | 'addListener'
>

/**
 * Stores and runs the app's web bundles on Android. It is registered here without the package's own code, which would
 * make its calls seem to succeed in a browser.
 */
export const BundleUpdater = registerPlugin<BundleUpdaterPlugin>('CapacitorUpdater')

/** The bundle that came with the installed app. */
export const shippedBundle = 'builtin'

export const readRunningBundle = async () => (await BundleUpdater.current()).bundle
