import { type QueryClient, queryOptions, useQuery } from '@tanstack/react-query'
import { fetchInvite } from './economyApi'

export const inviteQuery = queryOptions({ queryKey: ['invite'], queryFn: fetchInvite, staleTime: 60_000, retry: 1 })

export const inviteNewsKey = ['invite', 'news']

export const useInviteQuery = (enabled = true) => useQuery({ ...inviteQuery, enabled })

export const invalidateInviteNews = (client: QueryClient) => client.invalidateQueries({ queryKey: inviteNewsKey })
