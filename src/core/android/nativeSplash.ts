import { isNativePlatform } from './platform'

/** Hides Android's splash screen. It needs no fade, because the page's own splash is already behind it. */
export async function hideNativeSplash() {
  if (!isNativePlatform()) return
  const { SplashScreen } = await import('@capacitor/splash-screen')
  await SplashScreen.hide({ fadeOutDuration: 0 })
}
