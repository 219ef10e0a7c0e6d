import { useState } from 'react'
import { leaveSteps } from '@/core/history/router'
import { useLoginFlowStore } from '../loginFlow'

/** The address when it is one of the app's own, else home. */
export function safeReturnTo(address: string | null | undefined): string {
  if (!address?.startsWith('/') || address.startsWith('//')) return '/'
  try {
    const { origin, pathname, search, hash } = new URL(address, location.origin)
    // Sign-in itself is nowhere to return to. And `/.//host` resolves to a path that would be read as another host.
    return origin === location.origin && !/^\/(auth)?\//.test(pathname) ? pathname + search + hash : '/'
  } catch {
    return '/'
  }
}

/** Where the student goes once signed in. */
export function useSafeReturnTo() {
  const [returnTo] = useState(() =>
    safeReturnTo(new URLSearchParams(location.search).get('returnTo') ?? useLoginFlowStore.getState().returnTo),
  )
  return returnTo
}

/** Leaves the sign-in pages for good, so that Back doesn't return to one of them. */
export async function leaveSignIn(returnTo: string) {
  await leaveSteps(returnTo)
  useLoginFlowStore.getState().clear()
}

/** Returns the address of a sign-in or onboarding page, with the return address in its query. */
export const withReturnTo = (path: string, returnTo: string) => `${path}?returnTo=${encodeURIComponent(returnTo)}`
