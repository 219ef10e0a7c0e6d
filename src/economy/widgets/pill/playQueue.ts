/** Runs plays one after the other; one that fails does not stop those behind it. */
export function createPlayQueue() {
  let last = Promise.resolve()
  return (play: () => Promise<void>) => {
    last = last.then(play).catch(() => {})
    return last
  }
}
