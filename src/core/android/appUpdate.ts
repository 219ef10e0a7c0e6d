import { type PluginListenerHandle, registerPlugin } from '@capacitor/core'

interface DownloadProgress {
  percent: number
  bytesDownloaded: number
  totalBytes: number
}

interface AppUpdatePlugin {
  /** Returns the app store that installed the app, and the package id of the installer. */
  getInstallSource(): Promise<{ store: string | null; installer: string | null }>
  /** Opens a store link in the store's own app. */
  openStore(options: { url: string }): Promise<void>
  /** Downloads an Android package and checks its SHA-256. Older shells lack it. */
  downloadUpdate(options: { url: string; sha256: string }): Promise<void>
  /** Downloads, checks and opens the installer in one step, for shells that lack `downloadUpdate`. */
  downloadAndInstall(options: { url: string; sha256: string }): Promise<void>
  installDownloaded(): Promise<void>
  addListener(event: 'downloadProgress', listener: (progress: DownloadProgress) => void): Promise<PluginListenerHandle>
}

/** The shell's own plugin for app updates. Its calls fail in a browser. */
export const AppUpdate = registerPlugin<AppUpdatePlugin>('AppUpdate')
