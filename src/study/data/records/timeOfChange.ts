// The server keeps the later of two changes, and other devices tell by its date what a change knew of. The clocks of
// phones are wrong by seconds or minutes, so a change is dated by what the device has heard of the server's time.

/** The server's time of the data that this window has, raised by each change that was made on that data. */
let latest = 0
let serverTime: string | undefined
let heardAt = 0

/** Notes the server's time of the data that this window has now, and when the device received it if that is known. */
export function noteServerTime(time: string | undefined, receivedAt = 0) {
  heardAt = Math.max(heardAt, receivedAt)
  if (time === serverTime) return
  serverTime = time
  latest = Date.parse(time ?? '') || 0
}

/** Returns true if hardly anything can have changed on the server since this window last merged a response. */
export const hasJustHeard = () => Math.abs(Date.now() - heardAt) < 2000

/**
 * Runs a change. If a response is merged between its reading and its writing, the change carries older data than the
 * device has. So the server is then asked again before it is sent.
 */
export async function watchHearing<T>(change: () => T | Promise<T>): Promise<T> {
  const before = heardAt
  try {
    return await change()
  } finally {
    if (heardAt !== before) heardAt = 0
  }
}

/**
 * Returns the time for a change that is made now. It is later than the data on which the change is made. A change that
 * follows a response so closely that it is sent without asking again is dated right after that response. If another
 * device has changed the record in between, it can then see that this one didn't know.
 */
export function timeOfChange() {
  latest = hasJustHeard() ? latest + 1 : Math.max(Date.now(), latest + 1)
  return latest
}
