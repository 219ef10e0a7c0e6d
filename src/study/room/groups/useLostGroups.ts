import { useEffect } from 'react'
import { z } from 'zod'
import { readStored, writeStored } from '@/core/storage/localStore'
import { showToast } from '@/ui/toast/toast'
import type { StudyGroup } from '../data/groups'

const storageKey = 'velmor-my-groups:v1'
/** The names of the student's groups, by their ids. */
const namesSchema = z.record(z.string(), z.string())

const readNames = () => readStored(storageKey, namesSchema) ?? {}

/**
 * Tells the student of each group that is gone without their doing: it was deleted, or its owner has removed them. That
 * mostly happens while the room is closed, so the device remembers which groups there were.
 */
export function useLostGroups(groups: readonly StudyGroup[] | undefined) {
  useEffect(() => {
    if (!groups) return
    const names = Object.fromEntries(groups.map(({ id, name }) => [id, name]))
    for (const [id, name] of Object.entries(readNames())) {
      if (!(id in names)) showToast.info(`دیگه تو گروه «${name}» نیستی.`)
    }
    writeStored(storageKey, names)
  }, [groups])
}

/** For a group that the student has left or deleted, which is no news to them. */
export function forgetGroup(id: string) {
  const { [id]: _, ...others } = readNames()
  writeStored(storageKey, others)
}
