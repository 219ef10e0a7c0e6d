// The server keeps the later of two changes, and other devices tell by its date what a change knew of. The clocks of
// phones are wrong by seconds or minutes, so a change is dated by the server's clock, as far as the device has heard it.

/** The server's time of the data that this window has, raised by each change that was made on that data. */
let latest = 0
let serverTime: string | undefined
/** By how much the device's clock is ahead of the server's. */
let aheadMs = 0

/** Notes the server's time of the data that this window has now, and when the device received it if that is known. */
export function noteServerTime(time: string | undefined, receivedAt = 0) {
  if (time && receivedAt) aheadMs = receivedAt - Date.parse(time)
  if (time === serverTime) return
  serverTime = time
  latest = Date.parse(time ?? '') || 0
}

/** Returns the time for a change that is made now. It is later than the data on which the change is made. */
export function timeOfChange() {
  latest = Math.max(Date.now() - aheadMs, latest + 1)
  return latest
}
