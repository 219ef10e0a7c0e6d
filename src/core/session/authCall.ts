import { apiBaseUrl } from '@/core/api/apiBase'
import { readBody } from '@/core/api/readBody'
import { timeoutSignal } from '@/core/api/timeoutSignal'
import { isNativePlatform } from '@/core/shell/platform'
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
