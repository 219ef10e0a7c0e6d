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

/** Leaves the pages of sign-in for good: Back does not find one that asks again. */
export async function leaveSignIn(returnTo: string) {
  await leaveSteps(returnTo)
  useLoginFlowStore.getState().clear()
}

/** The address of a sign-in or onboarding page that hands the return address on. */
export const withReturnTo = (path: string, returnTo: string) => `${path}?returnTo=${encodeURIComponent(returnTo)}`
