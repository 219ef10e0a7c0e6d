// Windows tell each other here that they have changed the stored study data.

let channel: BroadcastChannel | null | undefined

function openChannel() {
  // One channel for the window: it does not hear its own messages.
  if (channel === undefined)
    channel = typeof BroadcastChannel === 'undefined' ? null : new BroadcastChannel('orvane-study-state')
  return channel
}

export function announceStudyWrite() {
  openChannel()?.postMessage('changed')
}

/** Calls back after a write of another window; answers a function that ends this. */
export function watchStudyWrites(onWrite: () => void) {
  const opened = openChannel()
  opened?.addEventListener('message', onWrite)
  return () => opened?.removeEventListener('message', onWrite)
}
