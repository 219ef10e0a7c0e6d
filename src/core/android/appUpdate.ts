import { type PluginListenerHandle, registerPlugin } from '@capacitor/core'

export interface DownloadProgress {
  percent: number
  bytesDownloaded: number
  totalBytes: number
}

export interface AppUpdatePlugin {
  /** The store that installed the app, and the package id of the installer. */
  getInstallSource(): Promise<{ store: string | null; installer: string | null }>
  /** Opens the store app on one of its links. */
  openStore(options: { url: string }): Promise<void>
  /** Downloads an Android package and checks its SHA-256. Older shells lack it. */
  downloadUpdate(options: { url: string; sha256: string }): Promise<void>
  /** Download, check and installer in one step, for the shells that lack `downloadUpdate`. */
  downloadAndInstall(options: { url: string; sha256: string }): Promise<void>
  installDownloaded(): Promise<void>
  addListener(event: 'downloadProgress', listener: (progress: DownloadProgress) => void): Promise<PluginListenerHandle>
}

/** The shell's own plugin for app updates. Its calls fail in a browser. */
export const AppUpdate = registerPlugin<AppUpdatePlugin>('AppUpdate')
