import { z } from 'zod'
import { readStored, removeStored, writeStored } from '../storage/localStore'
import { minuteMs } from '../time/durations'

const storedKey = 'velmor.openHash'
const lifetimeMs = 30 * minuteMs
const storedSchema = z.object({ hash: z.string(), at: z.number() })

let waitingRoute: string | null = null

/** Passes a fragment route to the root screen. It is also stored, because that screen may not be mounted yet. */
export function handOffOpenHash(route: string) {
  waitingRoute = route
  writeStored(storedKey, { hash: route, at: Date.now() })
  window.dispatchEvent(new Event('velmor:open-hash'))
}

/** Returns the pending route, or null, and clears it so that it is opened only once. */
export function takeOpenHash(): string | null {
  const stored = readStored(storedKey, storedSchema)
  const route = waitingRoute ?? (stored && Date.now() - stored.at < lifetimeMs ? stored.hash : null)
  waitingRoute = null
  removeStored(storedKey)
  return route
}
