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

interface PersistedStore {
  persist: { getOptions: () => { name?: string }; rehydrate: () => unknown }
}

/**
 * Takes over what another window stores. A store is written as a whole, so without this the next write of one window
 * would undo what the other has written since.
 */
export function followOtherWindows({ persist }: PersistedStore) {
  window.addEventListener('storage', ({ key, newValue }) => {
    if (newValue !== null && key === persist.getOptions().name) void persist.rehydrate()
  })
}
