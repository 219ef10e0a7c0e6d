// A window uses this channel to notify the other windows that it has changed the stored study data.

let channel: BroadcastChannel | null | undefined

function openChannel() {
  // Sending and listening share one channel object, so that a window does not receive its own messages.
  if (channel === undefined)
    channel = typeof BroadcastChannel === 'undefined' ? null : new BroadcastChannel('orvane-study-state')
  return channel
}

export function announceStudyWrite() {
  openChannel()?.postMessage('changed')
}

/** Calls `onWrite` whenever another window announces a write. Returns a function that unsubscribes. */
export function watchStudyWrites(onWrite: () => void) {
  const opened = openChannel()
  opened?.addEventListener('message', onWrite)
  return () => opened?.removeEventListener('message', onWrite)
}
