import { useEffect } from 'react'
import { z } from 'zod'
import { withWebLock } from '@/core/lock/webLock'
import { readStored, writeStored } from '@/core/storage/localStore'
import { showToast } from '@/ui/toast/toast'
import { fetchGroup, type StudyGroup } from '../data/groups'
import { isGoneError } from '../data/roomQueries'

const storageKey = 'velmor-my-groups:v1'
const lockPatienceMs = 15_000
/** The names of the student's groups, by their ids. A null stands for a group whose end is no news to the student. */
const namesSchema = z.record(z.string(), z.string().nullable())

const readNames = () => readStored(storageKey, namesSchema) ?? {}
const changeNames = (change: z.infer<typeof namesSchema>) => writeStored(storageKey, { ...readNames(), ...change })

/**
 * Tells the student of each group that is gone without their doing: it was deleted, or its owner has removed them. That
 * mostly happens while the room is closed, so the device remembers which groups there were.
 */
export function useLostGroups(groups: readonly StudyGroup[] | undefined) {
  useEffect(() => {
    if (!groups) return
    const known = readNames()
    // The list may be from before the student has left a group, so it doesn't bring one back.
    for (const group of groups) if (known[group.id] !== null) rememberGroup(group)
    const missing = Object.keys(known).filter(id => known[id] !== null && !groups.some(group => group.id === id))
    // Two windows that hear of it at once take turns, so that only the first one tells.
    for (const id of missing) void withWebLock(storageKey, () => tellIfLost(id), lockPatienceMs)
  }, [groups])
}

/** The list may also be from before another window has joined the group, so the group itself is asked for. */
async function tellIfLost(id: string) {
  if (!readNames()[id]) return
  const isLost = await fetchGroup(id).then(() => false, isGoneError)
  const name = readNames()[id]
  if (!isLost || !name) return
  forgetGroup(id)
  showToast.info(`دیگه تو گروه «${name}» نیستی.`)
}

/** For a group that the student is in, also after having left it. Only the owner can end their own membership. */
export const rememberGroup = ({ id, name, is_owner }: StudyGroup) => changeNames({ [id]: is_owner ? null : name })

/** For a group that the student leaves or deletes. Call it first, since other windows may hear of it before the answer. */
export const forgetGroup = (id: string) => changeNames({ [id]: null })
