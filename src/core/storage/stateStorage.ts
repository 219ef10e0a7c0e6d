import { z } from 'zod'
import { readStored, removeStored, writeStored } from './localStore'

/** Where a store keeps its state on the device: as `{state: …}`, taken back only as the schema reads it. */
export function stateStorage<Schema extends z.ZodType>(schema: Schema) {
  const record = z.object({ state: schema })
  return { getItem: (key: string) => readStored(key, record), setItem: writeStored, removeItem: removeStored }
}
