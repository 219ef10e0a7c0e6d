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

export const isAnotherSounding = (player: Sounding) => current !== null && current !== player
