import { isNativePlatform } from '../android/platform'
import { apiBaseUrl } from '../api/apiBase'
import { isPassingStatus } from '../api/apiError'
import { readBody } from '../api/readBody'
import { timeoutSignal } from '../api/timeoutSignal'
import { TransientAuthError } from './transientAuthError'

/**
 * Calls a session endpoint, without the refresh and retry of `apiFetch`. A refusal such as 401 is returned. It throws
 * `TransientAuthError` only when the outcome is unknown: after a network failure, a timeout, 408, 429 or 5xx.
 */
export async function authCall(path: string, method = 'GET', headers: HeadersInit = {}, body?: string) {
  try {
    const response = await fetch(apiBaseUrl + path, {
      method,
      headers: { Accept: 'application/json', ...headers },
      body,
      credentials: isNativePlatform() ? 'omit' : 'include',
      cache: 'no-store',
      signal: timeoutSignal(15_000),
    })
    if (!isPassingStatus(response.status)) {
      return { status: response.status, ok: response.ok, body: await readBody(response) }
    }
  } catch {}
  throw new TransientAuthError()
}
