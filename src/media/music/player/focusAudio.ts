import { type PluginListenerHandle, registerPlugin } from '@capacitor/core'
import { isNativeAndroid } from '@/core/android/platform'
import type { FocusPlayerState, PlayerTrack } from './playerState'

interface TrackFile {
  id: string
  url: string
}

interface NativeDownloadProgress {
  id: string
  received: number
  /** 0 or less while it is unknown. */
  total: number
}

/** The Android shell's own player. It goes on while the screen is off, and keeps saved tracks itself. */
interface FocusAudioPlugin {
  setQueue(options: { tracks: PlayerTrack[]; startIndex: number; play: boolean }): Promise<void>
  play(): Promise<void>
  pause(): Promise<void>
  stop(): Promise<void>
  next(): Promise<void>
  previous(): Promise<void>
  seekToIndex(options: { index: number }): Promise<void>
  seekTo(options: { positionMs: number }): Promise<void>
  setVolume(options: { volume: number }): Promise<void>
  setShuffle(options: { on: boolean }): Promise<void>
  setRepeat(options: { one: boolean }): Promise<void>
  getState(): Promise<Partial<FocusPlayerState>>
  /** Rejects with the code "cancelled", or with `data.error` "expired" or the status 403 when the link has ended. */
  download(options: TrackFile): Promise<{ bytes: number }>
  /** Returns the ids of those tracks whose file is saved. */
  downloaded(options: { tracks: TrackFile[] }): Promise<{ ids: string[] }>
  cancelDownload(options: { id: string }): Promise<void>
  removeDownload(options: TrackFile): Promise<void>
  addListener(
    event: 'stateChanged',
    listener: (state: Partial<FocusPlayerState>) => void,
  ): Promise<PluginListenerHandle>
  addListener(
    event: 'downloadProgress',
    listener: (progress: NativeDownloadProgress) => void,
  ): Promise<PluginListenerHandle>
}

let plugin: FocusAudioPlugin | undefined

export const hasNativeFocusAudio = isNativeAndroid

export const getFocusAudioPlugin = () => (plugin ??= registerPlugin<FocusAudioPlugin>('FocusAudio'))

let support: Promise<boolean> | undefined

/** Resolves to true in a shell whose plugin can save tracks. Such a plugin can also seek and repeat a track. */
export function nativeDownloadsSupported() {
  support ??= hasNativeFocusAudio()
    ? getFocusAudioPlugin()
        .downloaded({ tracks: [] })
        .then(
          () => true,
          () => false,
        )
    : Promise.resolve(false)
  return support
}
