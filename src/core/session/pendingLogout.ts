import { isRecord } from '../api/readBody'
import { readText, removeStored, writeText } from '../storage/localStore'
import { authCall } from './authCall'

// In a browser the session is the server's own cookie, which only the server can end. A sign-out that the server has
// not confirmed is therefore recorded here and retried at the next session check. Until it succeeds, nobody counts as
// signed in.

const key = 'velmor.logout-pending:v1'

export const isLogoutPending = () => readText(key) !== null
export const rememberPendingLogout = () => writeText(key, '1')
export const forgetPendingLogout = () => removeStored(key)

export async function finishPendingLogout() {
  try {
    const session = await authCall('/api/v1/auth/session')
    if (session.status === 401) return forgetPendingLogout()
    const csrfToken = isRecord(session.body) ? session.body.csrf_token : null
    // A sign-in in the meantime clears the pending flag, and its new session must not be signed out here.
    if (typeof csrfToken !== 'string' || !isLogoutPending()) return
    const answer = await authCall('/api/v1/auth/logout', 'POST', { 'X-CSRF-Token': csrfToken })
    if (isLogoutConfirmed(answer.status, answer.body)) forgetPendingLogout()
  } catch {}
}

/**
 * Returns true if the response proves that the session has ended. A text body is a proxy's page, not the API's reply,
 * so a 2xx status with one does not count.
 */
export const isLogoutConfirmed = (status: number, body: unknown) =>
  status === 401 || (status >= 200 && status < 300 && typeof body !== 'string')
