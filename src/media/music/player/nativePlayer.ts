/*
 * Offers the common player interface on top of the Android shell's plugin. Commands go out as
 * plugin calls whose failures are swallowed. The state comes back on its own way, as events and
 * one first reading, which both pass through `receive` to the subscribers.
 */
import { createEmitter } from '@/core/emitter'
import { getFocusAudioPlugin } from './focusAudio'
import { type FocusPlayer, type FocusPlayerState, idlePlayerState } from './playerState'

/** A failure of the plugin shows only in the state that it reports. */
const quietly = (call: Promise<void>) => call.catch(() => {})

/** Passes everything on to the Android shell's player. */
export function createNativePlayer(): FocusPlayer {
  const plugin = getFocusAudioPlugin()
  const states = createEmitter<FocusPlayerState>()
  let isListening = false

  // What a report leaves out takes its idle value, not the last one known: without a volume it
  // reads as 0.8. The time is the page's own, taken on arrival.
  const receive = (state: Partial<FocusPlayerState>) =>
    states.emit({ ...idlePlayerState, ...state, error: state.error ?? null, at: Date.now() })

  return {
    setQueue: (tracks, startIndex, play) => quietly(plugin.setQueue({ tracks, startIndex, play })),
    play: () => quietly(plugin.play()),
    pause: () => quietly(plugin.pause()),
    stop: () => quietly(plugin.stop()),
    next: () => quietly(plugin.next()),
    previous: () => quietly(plugin.previous()),
    seekToIndex: index => quietly(plugin.seekToIndex({ index })),
    seekTo: positionMs => quietly(plugin.seekTo({ positionMs: Math.max(0, Math.round(positionMs)) })),
    setVolume: volume => quietly(plugin.setVolume({ volume })),
    setShuffle: on => quietly(plugin.setShuffle({ on })),
    setRepeatOne: one => quietly(plugin.setRepeat({ one })),
    subscribe(listener) {
      const unsubscribe = states.subscribe(listener)
      // The plugin is listened to once, from the first subscription on, and this goes on after a
      // listener has left.
      if (!isListening) {
        isListening = true
        plugin.addListener('stateChanged', receive).catch(() => {})
        plugin.getState().then(receive, () => {})
      }
      return unsubscribe
    },
  }
}
