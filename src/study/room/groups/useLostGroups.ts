import { useEffect } from 'react'
import { z } from 'zod'
import { readStored, writeStored } from '@/core/storage/localStore'
import { showToast } from '@/ui/toast/toast'
import type { StudyGroup } from '../data/groups'

const storageKey = 'velmor-my-groups:v1'
const seenSchema = z.object({
  /** When the list of groups arrived. */
  at: z.number(),
  /** The names of the student's groups, by their ids. */
  names: z.record(z.string(), z.string()),
})

const readSeen = () => readStored(storageKey, seenSchema)

/**
 * Tells the student of each group that is gone without their doing: it was deleted, or its owner has removed them. That
 * mostly happens while the room is closed, so the device remembers which groups there were. `updatedAt` is when `groups`
 * arrived: another window may have heard of a new group since.
 */
export function useLostGroups(groups: readonly StudyGroup[] | undefined, updatedAt: number) {
  useEffect(() => {
    const seen = readSeen()
    if (!groups || (seen && updatedAt < seen.at)) return
    const names = Object.fromEntries(groups.map(({ id, name }) => [id, name]))
    for (const [id, name] of Object.entries(seen?.names ?? {})) {
      if (!(id in names)) showToast.info(`دیگه تو گروه «${name}» نیستی.`)
    }
    writeStored(storageKey, { at: updatedAt, names })
  }, [groups, updatedAt])
}

/** For a group that the student has left or deleted, which is no news to them. */
export function forgetGroup(id: string) {
  const seen = readSeen()
  if (!seen) return
  const { [id]: _, ...names } = seen.names
  writeStored(storageKey, { ...seen, names })
}
