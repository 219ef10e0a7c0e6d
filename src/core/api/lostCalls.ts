// A line can be connected but dead, which the browser doesn't notice. So it is remembered that calls were lost, until the
// pulse is answered and tells whatever waits for the network.

let isAnyLost = false

export function countLostCall() {
  isAnyLost = true
}

/** Returns whether a call has been lost since the last time that this was asked. */
export function takeLostCalls() {
  const wasAnyLost = isAnyLost
  isAnyLost = false
  return wasAnyLost
}
