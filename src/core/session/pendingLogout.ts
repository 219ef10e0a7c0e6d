import { clearCsrfToken, readCsrfToken, storeCsrfToken } from '../api/csrfToken'
import { isRecord } from '../api/readBody'
import { readText, removeStored, writeText } from '../storage/localStore'
import { authCall } from './authCall'

// In a browser the session is the server's own cookie, which only the server can end. A sign-out that the server has
// not confirmed is therefore recorded here and retried at the next session check and when the network returns. Until it
// succeeds nobody counts as signed in, and the CSRF token is kept, because an expired access can't be renewed without it.

const key = 'velmor.logout-pending:v1'

export const isLogoutPending = () => readText(key) !== null
export const rememberPendingLogout = () => writeText(key, '1')
export const forgetPendingLogout = () => removeStored(key)

export async function finishPendingLogout() {
  try {
    if (!isLogoutPending()) return
    const session = await reachSession()
    // A sign-in in the meantime clears the pending flag, and its new session must not be touched here.
    if (!isLogoutPending()) return
    if (!session) return settle()
    const csrfToken = isRecord(session.body) ? session.body.csrf_token : null
    if (typeof csrfToken !== 'string') return
    storeCsrfToken(csrfToken)
    const answer = await authCall('/api/v1/auth/logout', 'POST', { 'X-CSRF-Token': csrfToken })
    if (isLogoutConfirmed(answer.status, answer.body) && isLogoutPending()) settle()
  } catch {}
}

export const finishLogoutWhenOnline = () => window.addEventListener('online', finishPendingLogout)

/** Returns the server's response about the session, renewing an expired access first, or null if the session is over. */
async function reachSession() {
  const checked = await authCall('/api/v1/auth/session')
  if (checked.status !== 401) return checked
  const csrfToken = readCsrfToken()
  if (!csrfToken) return null
  const headers = { 'Content-Type': 'application/json', 'X-CSRF-Token': csrfToken }
  const refreshed = await authCall('/api/v1/auth/refresh', 'POST', headers, '{}')
  return !refreshed.ok && isRecord(refreshed.body) ? null : refreshed
}

function settle() {
  forgetPendingLogout()
  clearCsrfToken()
}

/**
 * Returns true if the response proves that the session has ended. A text body is a proxy's page, not the API's reply,
 * so a 2xx status with one does not count.
 */
export const isLogoutConfirmed = (status: number, body: unknown) =>
  status === 401 || (status >= 200 && status < 300 && typeof body !== 'string')
