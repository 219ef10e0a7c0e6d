import { isNativePlatform } from '../android/platform'

/**
 * Called when a tab or a page can't be shown while the rest of the app can. On Android a bundle that has just come is
 * taken back. One that has proved itself stays, because the student can go on elsewhere.
 */
export async function leaveUnprovenBundle() {
  if (!isNativePlatform()) return
  try {
    await (await import('./switch/probation')).takeBackUnprovenBundle()
  } catch {
    // A part of the faulty bundle may be missing.
  }
}
