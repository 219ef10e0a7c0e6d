import { isNativePlatform } from '@/core/android/platform'

/**
 * Called when the pages can't be shown. On Android a new bundle is taken back. In a browser the page gives way to the
 * next version by itself.
 */
export async function leaveFaultyBuild() {
  try {
    if (isNativePlatform()) await (await import('@/core/updates/switch/probation')).handleFatalRenderError()
    else (await import('@/core/updates/quietReload')).reloadWithNewerFiles()
  } catch {
    // A part of the faulty build may be missing.
  }
}

/**
 * Called when a tab or a page can't be shown while the rest of the app can. On Android a bundle that has just come is
 * taken back. One that has proved itself stays, because the student can go on elsewhere.
 */
export async function leaveUnprovenBundle() {
  if (!isNativePlatform()) return
  try {
    await (await import('@/core/updates/switch/probation')).takeBackUnprovenBundle()
  } catch {
    // A part of the faulty bundle may be missing.
  }
}
