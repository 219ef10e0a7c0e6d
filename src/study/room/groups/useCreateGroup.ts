import { useQueryClient } from '@tanstack/react-query'
import { useRef, useState } from 'react'
import { isOutcomeUnknown } from '@/economy/economyApi'
import { createGroup, fetchMyGroups, type GroupList, myGroupsQueryKey, updateGroup } from '../data/groups'

/**
 * Returns a function that founds a group. If its answer is lost, the server may have founded the group all the same. So
 * the next try looks for it first; otherwise the student would get the group twice.
 */
export function useCreateGroup() {
  const cache = useQueryClient()
  const [known] = useState(() => cache.getQueryData<GroupList>(myGroupsQueryKey)?.items ?? [])
  const lostNames = useRef<string[]>([])

  async function findFounded() {
    const { items } = await fetchMyGroups()
    return items.find(
      ({ id, name, is_owner }) => is_owner && lostNames.current.includes(name) && !known.some(group => group.id === id),
    )
  }

  return async (name: string, emoji: string) => {
    const founded = lostNames.current.length > 0 && (await findFounded())
    // The student may have changed the name or the emoji between the tries.
    if (founded) return updateGroup(founded.id, { name, emoji })
    try {
      return await createGroup(name, emoji)
    } catch (error) {
      if (isOutcomeUnknown(error)) {
        lostNames.current.push(name)
        void cache.invalidateQueries({ queryKey: myGroupsQueryKey })
      }
      throw error
    }
  }
}
