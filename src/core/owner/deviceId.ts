import { randomId } from '../randomId'
import { readText, writeText } from '../storage/localStore'

const key = 'orvane-study-device-id'

/** Returns the id by which the server knows this device, creating it on first use. It survives sign-outs. */
export function getStudyDeviceId(): string {
  const stored = readText(key)
  if (stored) return stored
  const id = randomId()
  return writeText(key, id) ? id : 'ephemeral-study-device'
}
