import { isNativePlatform } from '../android/platform'
import { ApiError } from '../api/apiError'
import { apiFetch } from '../api/apiFetch'
import { loadPage, replacePath } from '../history/router'
import { markSignedOut } from '../owner/accountOwner'
import { runPreLogoutHooks, wipeAndReleaseOwner } from '../owner/wipe'
import { flushUsageEvents, trackEvent } from '../telemetry/telemetry'
import { wait } from '../time/wait'
import {
  finishLogoutWhenOnline,
  forgetPendingLogout,
  isLogoutConfirmed,
  isLogoutPending,
  rememberPendingLogout,
} from './pendingLogout'
import { clearSession } from './session'

type UnsentCount = () => number | Promise<number>

const longestFlushMs = 3000
/** How long a dead line may hold up a sign-out. The student has already agreed to lose what can't be sent. */
const longestSendMs = 20_000

const unsentCounts = new Set<UnsentCount>()

/**
 * Registers a callback that returns how many of an area's events have not reached the server. The callback may try to
 * send them first. Returns its cleanup.
 */
export function registerUnsentCount(count: UnsentCount): () => void {
  unsentCounts.add(count)
  return () => unsentCounts.delete(count)
}

/** Counts the events that a sign-out would lose. If there are any, the student should be asked to confirm. */
export async function countUnsentEvents(): Promise<number> {
  let unsent = 0
  for (const count of unsentCounts) {
    // A callback that throws counts as 0, so that it can't prevent the sign-out.
    try {
      unsent += await count()
    } catch {}
  }
  return unsent
}

/** Always signs out on this device. If the server call fails, its error is thrown after the local sign-out. */
export async function logout() {
  trackEvent('logout')
  // Once the session has ended, the server takes no more events of this student.
  await Promise.race([flushUsageEvents(), wait(longestFlushMs)])
  await Promise.race([runPreLogoutHooks(), wait(longestSendMs)])
  // The sign-out is recorded before the request, because the page may be closed before the response arrives.
  if (!isNativePlatform()) rememberPendingLogout()
  try {
    const answer = await apiFetch('/api/v1/auth/logout', { method: 'POST', timeoutMs: 15_000 })
    if (isLogoutConfirmed(200, answer)) forgetPendingLogout()
  } catch (error) {
    if (error instanceof ApiError && isLogoutConfirmed(error.status, error.body)) forgetPendingLogout()
    throw error
  } finally {
    await clearSession()
    if (isLogoutPending()) finishLogoutWhenOnline()
    // This comes before the wipe, so that a late response for this student is not stored on the emptied device.
    markSignedOut()
    await wipeAndReleaseOwner()
  }
}

let opensSignIn = false

/**
 * Returns true from the start of `logoutToSignIn` until the sign-in page opens. The route guards check it so that they
 * don't redirect there too.
 */
export const isOpeningSignIn = () => opensSignIn

/**
 * Signs out and opens the sign-in page with a full page load. A page that has signed out accepts no new session, so it
 * would otherwise reload in the middle of the next sign-in. The exception is an offline browser without a service
 * worker: a page load would fail there, so only the route changes.
 */
export async function logoutToSignIn(returnTo = '/') {
  const address = `/auth/mobile?returnTo=${encodeURIComponent(returnTo)}`
  let reachable = true
  opensSignIn = true
  try {
    await logout()
  } catch (error) {
    reachable = !(error instanceof ApiError && error.status === 0)
  }
  const opensOffline = isNativePlatform() || Boolean(navigator.serviceWorker?.controller)
  if (reachable || opensOffline) {
    // Back may restore this page from the browser's cache, with guards that no longer redirect.
    window.addEventListener('pageshow', event => event.persisted && location.reload())
    return loadPage(address, { replace: true })
  }
  opensSignIn = false
  replacePath(address)
}
