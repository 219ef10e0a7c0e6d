import { useQueryClient } from '@tanstack/react-query'
import { useRef } from 'react'
import { z } from 'zod'
import { texts } from '@/core/records/fields'
import { readStored, removeStored, writeStored } from '@/core/storage/localStore'
import { isOutcomeUnknown } from '@/economy/economyApi'
import { createGroup, fetchMyGroups, type GroupList, myGroupsQueryKey, updateGroup } from '../data/groups'

const key = 'study.group.tries.v1'

/** The tries to found a group of which none was answered yet. */
const triesSchema = z.object({
  /** The ids of the groups that the student had before the first try. */
  known: texts,
  names: texts,
})
type GroupTries = z.output<typeof triesSchema>

/**
 * Returns a function that founds a group. If its answer is lost, the server may have founded the group all the same. So
 * the next try looks for it first; otherwise the student would get the group twice. The tries are stored, because the
 * student may close the sheet or the phone the page between them.
 */
export function useCreateGroup() {
  const cache = useQueryClient()
  const triedHere = useRef<string[]>([])

  async function findFounded(wanted: string, { known, names }: GroupTries) {
    // In the same form the student may have changed the name between the tries. In a new form that is another group.
    const lost = names.filter(name => name === wanted || triedHere.current.includes(name))
    if (!lost.length) return
    const { items } = await fetchMyGroups()
    return items.find(({ id, name, is_owner }) => is_owner && lost.includes(name) && !known.includes(id))
  }

  async function send(name: string, emoji: string, before: GroupTries | null) {
    const founded = before && (await findFounded(name, before))
    if (founded) return updateGroup(founded.id, { name, emoji })
    const known = before?.known ?? cache.getQueryData<GroupList>(myGroupsQueryKey)?.items.map(({ id }) => id)
    writeStored(key, { known, names: [...(before?.names ?? []), name] })
    triedHere.current.push(name)
    return createGroup(name, emoji)
  }

  return async (name: string, emoji: string) => {
    const before = readStored(key, triesSchema)
    try {
      const reply = await send(name, emoji, before)
      removeStored(key)
      return reply
    } catch (error) {
      if (isOutcomeUnknown(error)) void cache.invalidateQueries({ queryKey: myGroupsQueryKey })
      else if (before) writeStored(key, before)
      else removeStored(key)
      throw error
    }
  }
}
