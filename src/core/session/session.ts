import { z } from 'zod'
import { isNativePlatform } from '../android/platform'
import { readSecret, removeSecret, writeSecret } from '../android/secureStorage'
import { clearCsrfToken, readCsrfToken, storeCsrfToken } from '../api/csrfToken'
import { isRecord } from '../api/readBody'
import { claimAccountOwner, getAccountOwner, isForeignToPage } from '../owner/accountOwner'
import { readStored, removeStored, writeStored } from '../storage/localStore'
import { authCall } from './authCall'
import { finishLogoutWhenOnline, finishPendingLogout, forgetPendingLogout, isLogoutPending } from './pendingLogout'
import { type Session, sessionSchema, userSchema } from './records'
import { withRefreshLock } from './refreshLock'
import { TransientAuthError } from './transientAuthError'

// In the Android shell the server hands out tokens: a long-lived one, kept in the shell's secure storage, and a
// short-lived one that stays in this page's memory. In a browser the session lives in the server's own cookies.

/** Fired on the window whenever the session is cleared. */
export const authClearedEvent = 'orvane:auth-cleared'

const refreshTokenKey = 'orvane.auth.refresh.v1'
const snapshotKey = 'velmor.session-snapshot:v1'

const snapshotSchema = z.object({
  user: userSchema,
  onboarding_required: z.coerce.boolean(),
  password_enabled: z.coerce.boolean(),
})

const tokenSchema = z.string().nullable().catch(null)
const tokensSchema = z.object({ access_token: tokenSchema, refresh_token: tokenSchema, csrf_token: tokenSchema })

let accessToken: string | null = null
let running: Promise<Session | null> | null = null
let refreshes = 0
let clearings = 0

export const getAccessToken = () => accessToken

/**
 * Returns how many refreshes have succeeded on this page. If the count changed while a call was in flight, a 401 for
 * that call needs only a retry, not another refresh.
 */
export const countRefreshes = () => refreshes

/** Returns how often the session was cleared. If the count changed while a call was in flight, its session is over. */
export const countClearings = () => clearings

/** Refreshes the session. Concurrent callers share one request. Resolves to null if there is no session. */
export function refreshSession(): Promise<Session | null> {
  running ??= refreshForPage().finally(() => {
    running = null
  })
  return running
}

async function refreshForPage() {
  const session = await withRefreshLock(requestRefresh)
  // Someone else has signed in from another window. This page's unsent data must not go out under their session, so
  // `claimAccountOwner` reloads the page and never returns.
  if (session && isForeignToPage(session.user.id)) await claimAccountOwner(session)
  if (session) refreshes++
  return session
}

async function requestRefresh(): Promise<Session | null> {
  const clearingsBefore = clearings
  const native = isNativePlatform()
  const token = native ? await readSecret(refreshTokenKey).catch(() => null) : readCsrfToken()
  // The token that a pending sign-out keeps must not bring the session back once the device has been released.
  if (!token || (isLogoutPending() && !getAccountOwner())) return null

  const headers = { 'Content-Type': 'application/json', ...(!native && { 'X-CSRF-Token': token }) }
  const sent = JSON.stringify(native ? { refresh_token: token } : {})
  const { ok, body } = await authCall('/api/v1/auth/refresh', 'POST', headers, sent)
  // A body that is not a JSON object comes from a proxy, not from the API, and must not end the session.
  if (!isRecord(body)) throw new TransientAuthError()
  // A response that arrives after a sign-out must not bring the session back.
  if (!ok || !isRecord(body.user) || !body.user.id || clearings !== clearingsBefore) return null

  // The new tokens are saved before the rest is parsed. The old ones are no longer valid, so a parse error must not
  // lose the new ones.
  const tokens = tokensSchema.parse(body)
  if (native) {
    if (!tokens.refresh_token) return null
    accessToken = tokens.access_token
    await writeSecret(refreshTokenKey, tokens.refresh_token)
  } else {
    storeCsrfToken(tokens.csrf_token)
  }
  return sessionSchema.parse(body)
}

/**
 * Loads the session for the session query. Returns it without the shell's tokens, or the device's snapshot if the
 * server is unreachable, or null if nobody is signed in.
 */
export async function loadSession(): Promise<Session | null> {
  if (isLogoutPending()) {
    finishLogoutWhenOnline()
    await finishPendingLogout()
    return null
  }
  const clearingsBefore = clearings
  let session: Session | null
  try {
    session = isNativePlatform() ? await refreshSession() : await checkSession()
  } catch (error) {
    const kept = error instanceof TransientAuthError ? await openSnapshot() : null
    if (!kept) throw error
    return kept
  }
  if (!session || clearings !== clearingsBefore) return null
  await claimAccountOwner(session)
  saveSessionSnapshot(session)
  return stripSessionTokens(session)
}

async function checkSession(): Promise<Session | null> {
  const clearingsBefore = clearings
  const { ok, body } = await authCall('/api/v1/auth/session')
  if (!ok) return refreshSession()
  if (typeof body === 'string') throw new TransientAuthError()
  if (!isRecord(body) || clearings !== clearingsBefore) return null
  storeCsrfToken(tokensSchema.parse(body).csrf_token)
  return sessionSchema.parse(body)
}

/** Stores the tokens and the snapshot of a session from a sign-in or another response, and claims the device. */
export async function storeSession(session: Session): Promise<Session> {
  if (isNativePlatform()) {
    if (session.refresh_token) await writeSecret(refreshTokenKey, session.refresh_token)
    accessToken = session.access_token ?? accessToken
  } else {
    storeCsrfToken(session.csrf_token)
    forgetPendingLogout()
  }
  await claimAccountOwner(session)
  saveSessionSnapshot(session)
  return session
}

/** Returns the session without the shell's tokens, so that they never reach screens or the query cache. */
export function stripSessionTokens<T extends object>(session: T): T {
  if (!isNativePlatform()) return session
  const stripped: T & { [token in 'access_token' | 'refresh_token' | 'token_type']?: unknown } = { ...session }
  delete stripped.access_token
  delete stripped.refresh_token
  delete stripped.token_type
  return stripped
}

/** Saves the snapshot that an offline start uses. Call it whenever the cached session changes. */
export function saveSessionSnapshot({ user, onboarding_required, password_enabled }: Session) {
  writeStored(snapshotKey, { user, onboarding_required, password_enabled, saved_at: Date.now() })
}

/** Returns the session that the device last knew, or null if it belongs to nobody here. */
export async function openSnapshot(): Promise<Session | null> {
  const snapshot = readStored(snapshotKey, snapshotSchema)
  if (!snapshot || snapshot.user.id !== getAccountOwner()) return null
  await claimAccountOwner(snapshot)
  return { ...snapshot, offline: true }
}

export async function clearSession() {
  clearings++
  accessToken = null
  removeStored(snapshotKey)
  if (!isLogoutPending()) clearCsrfToken()
  await removeSecret(refreshTokenKey).catch(() => {})
  window.dispatchEvent(new Event(authClearedEvent))
}
