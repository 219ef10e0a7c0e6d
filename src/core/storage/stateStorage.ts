import { z } from 'zod'
import { readStored, removeStored, writeStored } from './localStore'

/**
 * Returns a storage for zustand's `persist`. The state is saved in localStorage as `{state: …}`, and is restored only
 * if it passes the schema.
 */
export function stateStorage<Schema extends z.ZodType>(schema: Schema) {
  const record = z.object({ state: schema })
  return { getItem: (key: string) => readStored(key, record), setItem: writeStored, removeItem: removeStored }
}
