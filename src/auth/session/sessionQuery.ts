import { type QueryClient, queryOptions, useQuery, useQueryClient } from '@tanstack/react-query'
import { useEffect } from 'react'
import { getAccountOwner } from '@/core/owner/accountOwner'
import { isLogoutPending } from '@/core/session/pendingLogout'
import type { Session } from '@/core/session/records'
import { authClearedEvent, loadSession, openSnapshot, saveSessionSnapshot } from '@/core/session/session'
import { TransientAuthError } from '@/core/session/transientAuthError'
import { canReadStored } from '@/core/storage/localStore'
import { wait } from '@/core/time/wait'

const sessionQueryKey = ['auth', 'session'] as const
const patienceMs = 3000
const askAgainMs = 5000

export const sessionQuery = queryOptions({
  queryKey: sessionQueryKey,
  queryFn: ({ client }) => loadWithPatience(client),
  staleTime: 30_000,
  gcTime: 300_000,
  retry: false,
  // Without a network the loader answers from the device.
  networkMode: 'always',
  refetchInterval: ({ state }) => (state.data?.offline ? 20_000 : isUndecided(state.error) && askAgainMs),
})

/** The server could not say who is signed in, and the device doesn't know it either. */
const isUndecided = (error: unknown) => error instanceof TransientAuthError

/**
 * On a line that is connected but dead, the server's answer takes until its time limit. The device knows who is signed
 * in, or that nobody is, so the app opens with that, and a late answer takes its place.
 */
async function loadWithPatience(client: QueryClient) {
  if (client.getQueryData(sessionQueryKey) !== undefined) return loadSession()
  const loading = loadSession()
  const asking = Promise.race([loading, wait(patienceMs).then(async () => (await askDevice()) ?? loading)])
  const session = await asking.catch(error => {
    // A query without data counts as pending with each new try, which would take the sign-in page away.
    client.setQueryData(sessionQueryKey, null)
    throw error
  })
  const replace = (late: Session | null) =>
    client.setQueryData<Session | null>(sessionQueryKey, shown => (shown === null || shown?.offline ? late : shown))
  const askAgain = () => client.invalidateQueries({ queryKey: sessionQueryKey })
  if (!session || session.offline) loading.then(replace, askAgain)
  return session || null
}

/** False for nobody, and null while that is not known. A pending sign-out must end before somebody else signs in. */
async function askDevice() {
  const isUnknown = getAccountOwner() || isLogoutPending() || !canReadStored()
  return (await openSnapshot()) ?? (isUnknown ? null : false)
}

/** Who is signed in: a session, null for nobody, undefined while that is not known. */
export function useSession() {
  const client = useQueryClient()
  useEffect(() => {
    const forget = () => setSession(client, null)
    const reload = () => {
      const state = client.getQueryState(sessionQuery.queryKey)
      if (state?.data?.offline || isUndecided(state?.error)) {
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
  // It comes from the server. Marked as offline, it could still be replaced by an older answer.
  client.setQueryData(sessionQueryKey, session && { ...session, offline: undefined })
  if (session) saveSessionSnapshot(session)
}
