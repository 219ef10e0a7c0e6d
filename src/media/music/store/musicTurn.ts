const lockName = 'velmor-focus-music'

let giveUp: (() => void) | null = null

/**
 * A round runs in every window of the app, but only one of them may play its music. Resolves to false if another window
 * has the turn. The turn ends with `leaveMusicTurn` or when the window is closed.
 */
export const takeMusicTurn = () =>
  new Promise<boolean>(resolve => {
    if (giveUp || !navigator.locks) return resolve(true)
    navigator.locks
      .request(lockName, { ifAvailable: true }, lock => {
        resolve(lock !== null)
        return lock && new Promise<void>(end => (giveUp = end))
      })
      .catch(() => resolve(true))
  })

export function leaveMusicTurn() {
  giveUp?.()
  giveUp = null
}
