import { z } from 'zod'
import { readStored, removeStored, storedKeys, writeStored } from './localStore'

interface SpareRecord {
  id: string
  updatedAt: number
}

const identity = z.object({ id: z.string(), bookId: z.string(), updatedAt: z.number() })

/**
 * The browser aborts a database write that is still waiting for its turn when the page goes away. localStorage is written
 * at once and has an allowance of its own, so a record that the database may not get waits there as a spare copy.
 */
export function createSpareCopies<Spare extends SpareRecord>(prefix: string) {
  const schema = z.custom<Spare>(value => identity.safeParse(value).success)
  return {
    write: (record: Spare) => writeStored(prefix + record.id, record),
    readAll: () => storedKeys(prefix).flatMap(key => readStored(key, schema) ?? []),
    /** Removes the record's copy, unless that was changed after the given time. */
    drop(id: string, upTo = Number.POSITIVE_INFINITY) {
      const spare = readStored(prefix + id, schema)
      if (spare && spare.updatedAt <= upTo) removeStored(prefix + id)
    },
  }
}
