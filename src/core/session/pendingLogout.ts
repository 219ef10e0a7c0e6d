import { isRecord } from '../api/readBody'
import { readText, removeStored, writeText } from '../storage/localStore'
import { authCall } from './authCall'

// In a browser the server's own cookie is the session. A sign-out that the server has not confirmed is remembered
// here and repeated at the next session check; until it has gone through, nobody counts as signed in.

const key = 'velmor.logout-pending:v1'

export const isLogoutPending = () => readText(key) !== null
export const rememberPendingLogout = () => writeText(key, '1')
export const forgetPendingLogout = () => removeStored(key)

export async function finishPendingLogout() {
  try {
    const session = await authCall('/api/v1/auth/session')
    if (session.status === 401) return forgetPendingLogout()
    const csrfToken = isRecord(session.body) ? session.body.csrf_token : null
    // A new sign-in takes the mark away, and must not be ended by this.
    if (typeof csrfToken !== 'string' || !isLogoutPending()) return
    const answer = await authCall('/api/v1/auth/logout', 'POST', { 'X-CSRF-Token': csrfToken })
    if (isLogoutConfirmed(answer.status, answer.body)) forgetPendingLogout()
  } catch {}
}

/** The page of a proxy in between is text, and confirms nothing. */
export const isLogoutConfirmed = (status: number, body: unknown) =>
  status === 401 || (status >= 200 && status < 300 && typeof body !== 'string')
