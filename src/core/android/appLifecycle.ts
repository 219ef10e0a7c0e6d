import type { AppPlugin } from '@capacitor/app'
import type { PluginListenerHandle } from '@capacitor/core'
import { isNativePlatform } from './platform'

// Lifecycle events of the Android app. None of them fires in a browser. Each `on…` function returns its cleanup.

/** Calls the listener when the app returns to the foreground. */
export const onAppResume = (listener: () => void) => listen(app => app.addListener('resume', listener))

/** Calls the listener when something covers the app, even if only a dialog of the system. */
export const onAppPause = (listener: () => void) => listen(app => app.addListener('pause', listener))

/** Calls the listener when the app becomes active or inactive. */
export const onAppActiveChange = (listener: (active: boolean) => void) =>
  listen(app => app.addListener('appStateChange', ({ isActive }) => listener(isActive)))

export const onBackButton = (listener: () => void) => listen(app => app.addListener('backButton', listener))

/** Calls the listener when a link opens the app while it is already running. */
export const onAppLink = (listener: (address: string) => void) =>
  listen(app => app.addListener('appUrlOpen', ({ url }) => listener(url)))

const takenLinkKey = 'velmor.launch-link'

/**
 * Returns the link that started the app, only once. Android reports the same link again after every page load, so it is
 * remembered in sessionStorage; otherwise a link that needs a page load would reload that page for ever.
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

/** Returns a cleanup that removes the listener. It is safe to call before the plugin has finished loading. */
function listen(add: (app: AppPlugin) => Promise<PluginListenerHandle>): () => void {
  if (!isNativePlatform()) return () => {}
  const handle = import('@capacitor/app').then(({ App }) => add(App)).catch(() => null)
  return () => void handle.then(listener => listener?.remove())
}
