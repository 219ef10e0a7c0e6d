import { type QueryClient, queryOptions, useQuery } from '@tanstack/react-query'
import { fetchInvite } from './economyApi'
import { inviteInfoSchema } from './economyRecords'
import { saveToStorage, seedFromStorage } from './seededQuery'

/** Begins like the key of the economy's settings, so that a wipe of those takes it along. */
const storageKey = 'velmor-economy-invite:v1'

/** Starts with the device's copy: a student may want to show a friend the code where there is no network. */
export const inviteQuery = queryOptions({
  queryKey: ['invite'],
  queryFn: async () => {
    const invite = await fetchInvite()
    saveToStorage(storageKey, invite)
    return invite
  },
  staleTime: 60_000,
  ...seedFromStorage(storageKey, inviteInfoSchema),
})

export const inviteNewsKey = ['invite', 'news']

export const useInviteQuery = (enabled = true) => useQuery({ ...inviteQuery, enabled })

export const invalidateInviteNews = (client: QueryClient) => client.invalidateQueries({ queryKey: inviteNewsKey })
