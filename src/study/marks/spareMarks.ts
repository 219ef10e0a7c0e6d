import { z } from 'zod'
import { readStored, removeStored, storedKeys, writeStored } from '@/core/storage/localStore'
import type { PageMark } from './pageMark'

// A page that is closed or reloaded doesn't finish its database writes, but localStorage is written at once. So a change
// that the database may not get waits there as a spare copy of its mark.

const prefix = 'study.reader.spare-mark.'

const identity = z.object({ id: z.string(), bookId: z.string(), updatedAt: z.number() })
const spareSchema = z.custom<PageMark>(value => identity.safeParse(value).success)

export const writeSpareMark = (mark: PageMark) => writeStored(prefix + mark.id, mark)

export const readSpareMarks = () => storedKeys(prefix).flatMap(key => readStored(key, spareSchema) ?? [])

/** Removes the mark's spare copy, unless that was changed after the given time. */
export function dropSpareMark(id: string, upTo = Number.POSITIVE_INFINITY) {
  const spare = readStored(prefix + id, spareSchema)
  if (spare && spare.updatedAt <= upTo) removeStored(prefix + id)
}
