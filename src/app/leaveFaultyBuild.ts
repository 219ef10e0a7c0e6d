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
