import { isNativePlatform } from './platform'

/** Takes the shell's own splash away; the page's splash stands behind it. */
export async function hideNativeSplash() {
  if (!isNativePlatform()) return
  const { SplashScreen } = await import('@capacitor/splash-screen')
  await SplashScreen.hide({ fadeOutDuration: 0 })
}
