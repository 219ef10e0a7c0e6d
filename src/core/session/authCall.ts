import { isNativePlatform } from '../android/platform'
import { apiBaseUrl } from '../api/apiBase'
import { readBody } from '../api/readBody'
import { timeoutSignal } from '../api/timeoutSignal'
import { isPassingStatus, TransientAuthError } from './transientAuthError'

/** A call about the session itself. It fails only when the server could not tell. */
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
