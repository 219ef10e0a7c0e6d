import { type QueryClient, queryOptions, useQuery, useQueryClient } from '@tanstack/react-query'
import { useEffect } from 'react'
import type { Session } from '@/core/session/records'
import { authClearedEvent, loadSession, saveSessionSnapshot } from '@/core/session/session'

const sessionQueryKey = ['auth', 'session'] as const

export const sessionQuery = queryOptions({
  queryKey: sessionQueryKey,
  queryFn: loadSession,
  staleTime: 30_000,
  gcTime: 300_000,
  retry: false,
  // Without a network the loader answers from the device.
  networkMode: 'always',
  refetchInterval: query => (query.state.data?.offline ? 20_000 : false),
})

/** Who is signed in: a session, null for nobody, undefined while that is not known. */
export function useSession() {
  const client = useQueryClient()
  useEffect(() => {
    const forget = () => setSession(client, null)
    const reload = () => {
      if (client.getQueryData(sessionQuery.queryKey)?.offline) {
        client.invalidateQueries({ queryKey: sessionQueryKey }, { cancelRefetch: false })
      }
    }
    window.addEventListener(authClearedEvent, forget)
    window.addEventListener('online', reload)
    return () => {
      window.removeEventListener(authClearedEvent, forget)
      window.removeEventListener('online', reload)
    }
  }, [client])
  return useQuery(sessionQuery)
}

/** Changes the cached session: `set` after a sign-in or a changed profile, `invalidate` to ask the server again. */
export function useSessionCache() {
  const client = useQueryClient()
  return {
    set: (session: Session | null) => setSession(client, session),
    invalidate: () => client.invalidateQueries({ queryKey: sessionQueryKey }),
  }
}

function setSession(client: QueryClient, session: Session | null) {
  // A check that was sent before must not take the new session away again.
  client.cancelQueries({ queryKey: sessionQueryKey })
  client.setQueryData(sessionQueryKey, session)
  if (session) saveSessionSnapshot(session)
}
