import { z } from 'zod'
import { readStored, removeStored, writeStored } from '../storage/localStore'

const storedKey = 'velmor.openHash'
const lifetime = 30 * 60_000
const storedSchema = z.object({ hash: z.string(), at: z.number() })

let waitingRoute: string | null = null

/** Hands a fragment route to the root screen, which may not be there yet. */
export function handOffOpenHash(route: string) {
  waitingRoute = route
  writeStored(storedKey, { hash: route, at: Date.now() })
  window.dispatchEvent(new Event('velmor:open-hash'))
}

/** The route that waits to be shown. It is given once. */
export function takeOpenHash(): string | null {
  const stored = readStored(storedKey, storedSchema)
  const route = waitingRoute ?? (stored && Date.now() - stored.at < lifetime ? stored.hash : null)
  waitingRoute = null
  removeStored(storedKey)
  return route
}
