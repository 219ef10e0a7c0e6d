import type { AppPlugin } from '@capacitor/app'
import type { PluginListenerHandle } from '@capacitor/core'
import { isNativePlatform } from './platform'

// The life of the Android app. In a browser none of these events comes.

/** The app is in front again. */
export const onAppResume = (listener: () => void) => listen(app => app.addListener('resume', listener))

/** The app became active, or stopped being so. */
export const onAppActiveChange = (listener: (active: boolean) => void) =>
  listen(app => app.addListener('appStateChange', ({ isActive }) => listener(isActive)))

export const onBackButton = (listener: () => void) => listen(app => app.addListener('backButton', listener))

/** A link opened the app while it was running. */
export const onAppLink = (listener: (address: string) => void) =>
  listen(app => app.addListener('appUrlOpen', ({ url }) => listener(url)))

const takenLinkKey = 'velmor.launch-link'

/**
 * The link that the app was started with. The shell names it to every page that is loaded meanwhile; only the first
 * takes it, or a link to a page of its own would load that page for ever.
 */
export async function takeLaunchLink(): Promise<string | null> {
  if (!isNativePlatform()) return null
  const { App } = await import('@capacitor/app')
  const link = (await App.getLaunchUrl())?.url
  if (!link || sessionStorage.getItem(takenLinkKey) === link) return null
  sessionStorage.setItem(takenLinkKey, link)
  return link
}

export async function exitApp() {
  const { App } = await import('@capacitor/app')
  await App.exitApp()
}

/** Gives a function that stops listening, also when the shell has not answered yet. */
function listen(add: (app: AppPlugin) => Promise<PluginListenerHandle>): () => void {
  if (!isNativePlatform()) return () => {}
  const handle = import('@capacitor/app').then(({ App }) => add(App)).catch(() => null)
  return () => void handle.then(listener => listener?.remove())
}
