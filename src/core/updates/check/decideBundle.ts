import { shippedBundle } from '../../android/bundleUpdater'
import { isNewerVersion } from '../versions'
import type { BundleOffer, LaunchCheckInput } from './launchCheck'

/** "none" keeps the running bundle, "reset" returns to the one of the installed app, "apply" takes the offered one. */
type BundleChoice = 'none' | 'reset' | 'apply'

/** A bundle that is not newer than the installed app is never taken, because the app has something better. */
export function decideBundle(
  { version, url, checksum }: Pick<BundleOffer, 'version' | 'url' | 'checksum'>,
  { currentBundleId, currentVersion, nativeVersion, failed }: LaunchCheckInput,
): BundleChoice {
  if (!version || version === currentVersion) return 'none'
  const isOld = version === shippedBundle || (nativeVersion !== '' && !isNewerVersion(version, nativeVersion))
  // A shipped bundle that has failed here, perhaps on newer data, would only fail again.
  if (isOld) return currentBundleId === shippedBundle || failed.includes(nativeVersion) ? 'none' : 'reset'
  return url && checksum ? 'apply' : 'none'
}
