// A line can be connected but dead, which the browser doesn't notice. So it is remembered that calls were lost, until the
// pulse is answered and tells whatever waits for the network.

/** One endpoint may fail while all others work, and must not have everything fetched anew at each pulse. */
const restMs = 120_000

let isAnyLost = false
let toldAt = Number.NEGATIVE_INFINITY

export function noteLostCall() {
  isAnyLost = true
}

/** Returns whether a call has been lost since this last returned true, which it does every two minutes at most. */
export function takeLostCalls() {
  if (!isAnyLost || performance.now() - toldAt < restMs) return false
  isAnyLost = false
  toldAt = performance.now()
  return true
}

export function forgetLostCalls() {
  isAnyLost = false
}
