import { isNativePlatform } from './platform'

/** Hides Android's splash screen. It needs no fade, because the page's own splash is already behind it. */
export async function hideNativeSplash() {
  if (!isNativePlatform()) return
  const { SplashScreen } = await import('@capacitor/splash-screen')
  await SplashScreen.hide({ fadeOutDuration: 0 })
}

/** Covers the change from one bundle to another, in which the page is empty for a moment. */
export async function showNativeSplash() {
  const { SplashScreen } = await import('@capacitor/splash-screen')
  await SplashScreen.show({ autoHide: false, fadeOutDuration: 0 })
}
