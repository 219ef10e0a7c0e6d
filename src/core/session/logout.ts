import { isNativePlatform } from '../android/platform'
import { ApiError } from '../api/apiError'
import { apiFetch } from '../api/apiFetch'
import { loadPage, replacePath } from '../history/router'
import { markSignedOut } from '../owner/accountOwner'
import { runPreLogoutHooks, wipeAndReleaseOwner } from '../owner/wipe'
import { trackEvent } from '../telemetry/telemetry'
import { forgetPendingLogout, isLogoutConfirmed, rememberPendingLogout } from './pendingLogout'
import { clearSession } from './session'

type UnsentCount = () => number | Promise<number>

const unsentCounts = new Set<UnsentCount>()

/** An area tells how many of its events the server lacks, after one more try to send them. */
export function registerUnsentCount(count: UnsentCount): () => void {
  unsentCounts.add(count)
  return () => unsentCounts.delete(count)
}

/** What a sign-out would lose: ask the student once more when it is not 0. */
export async function countUnsentEvents(): Promise<number> {
  let unsent = 0
  for (const count of unsentCounts) {
    // An area that cannot tell must not keep the student signed in.
    try {
      unsent += await count()
    } catch {}
  }
  return unsent
}

/** Signs out on this device in every case; a failure of the server's part is raised afterwards. */
export async function logout() {
  trackEvent('logout')
  await runPreLogoutHooks()
  // Remembered first: the page may be closed before the answer comes.
  if (!isNativePlatform()) rememberPendingLogout()
  try {
    const answer = await apiFetch('/api/v1/auth/logout', { method: 'POST' })
    if (isLogoutConfirmed(200, answer)) forgetPendingLogout()
  } catch (error) {
    if (error instanceof ApiError && isLogoutConfirmed(error.status, error.body)) forgetPendingLogout()
    throw error
  } finally {
    await clearSession()
    // First: what still arrives for the student must not be kept on the emptied device.
    markSignedOut()
    await wipeAndReleaseOwner()
  }
}

let opensSignIn = false

/** True from the press until the sign-in page is there: no guard has to send the student to it. */
export const isOpeningSignIn = () => opensSignIn

/**
 * Signs out and opens the sign-in page. It is loaded afresh, because a page that signed out takes no new session: the
 * next sign-in would reload it half-way. Only where nothing could load it offline is it a mere change of route.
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
  if (reachable || opensOffline) return loadPage(address)
  opensSignIn = false
  replacePath(address)
}
