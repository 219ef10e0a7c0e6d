interface Sounding {
  pause: () => unknown
}

let current: Sounding | null = null

/** Call this when a player starts. Only one of the app's players sounds at a time, so the one that did is paused. */
export function takeSoundTurn(player: Sounding) {
  const before = current
  current = player
  if (before !== player) before?.pause()
}

/** Call this when a player stops. Returns false if another one has already taken the turn. */
export function leaveSoundTurn(player: Sounding) {
  if (current !== player) return false
  current = null
  return true
}

/** For a `<video>` or `<audio>` that the student starts herself: call this with its `play` event. */
export function takeElementTurn({ currentTarget: element }: { currentTarget: HTMLMediaElement }) {
  takeSoundTurn(element)
  // React no longer reports the pause of an element that it removes while it plays.
  element.addEventListener('pause', () => leaveSoundTurn(element), { once: true })
}

/** Pauses what sounds, because the microphone would hear it. Returns the function to call when the recording ends. */
export function takeRecordingTurn() {
  // What the student plays beside a recording doesn't cut it off.
  const recording = { pause() {} }
  takeSoundTurn(recording)
  return () => void leaveSoundTurn(recording)
}

export const isAnotherSounding = (player: Sounding) => current !== null && current !== player
