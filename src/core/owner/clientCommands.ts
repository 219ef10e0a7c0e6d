import { z } from 'zod'
import { readStored, writeStored } from '../storage/localStore'

const key = 'velmor.client-commands-seen:v1'
const seenSchema = z.array(z.unknown()).transform(ids => ids.filter(id => typeof id === 'string'))

/** Returns the ids of the server's commands that this device has already run. */
export const getSeenClientCommands = (): Set<string> => new Set(readStored(key, seenSchema))

export function markClientCommandSeen(id: string) {
  writeStored(key, [...getSeenClientCommands().add(id)].slice(-50))
}
