import { isNativePlatform } from '../android/platform'
import { holdPageDuring } from '../pageHold'
import { sessionSchema } from '../session/records'
import {
  clearSession,
  countClearings,
  countRefreshes,
  getAccessToken,
  refreshSession,
  storeSession,
  stripSessionTokens,
} from '../session/session'
import { TransientAuthError } from '../session/transientAuthError'
import { reportApiFailure, reportApiSlow } from '../telemetry/telemetry'
import { apiBaseUrl } from './apiBase'
import { ApiError, errorTextForStatus, hasPersianText, offlineText } from './apiError'
import { readCsrfToken } from './csrfToken'
import { inForeground } from './foreground'
import { noteLostCall } from './lostCalls'
import { isRecord, readBody } from './readBody'
import { sendingMs } from './sendingTime'
import { timeoutSignal } from './timeoutSignal'

interface ApiFetchOptions extends Omit<RequestInit, 'body' | 'credentials' | 'cache'> {
  /** Any JSON value. */
  body?: unknown
  /** With `public`, a 401 is thrown like any other error and does not refresh the session. */
  auth?: 'required' | 'public'
  /** When false, a 401 neither refreshes the session nor retries the call. */
  retryAuth?: boolean
  timeoutMs?: number
}

/** Nobody waits for these calls: the app makes them by itself, and some are open until the server has something to say. */
const backgroundCalls =
  /^\/api\/v1\/(me\/(pulse|events|client|flags|announcement|notify)|play\/live|study\/(sync|home-line)|app|public\/flags)\b/

/**
 * Calls the API and returns the response body. A failed request throws an `ApiError`, unless the caller aborted it:
 * then the abort reason is thrown. If the response contains a session, that session is stored here.
 */
export function apiFetch(path: string, options: ApiFetchOptions = {}): Promise<unknown> {
  const call = callApi(path, options)
  return backgroundCalls.test(path) ? call : inForeground(call)
}

/** A body that takes longer to be sent contains a photo or a recording. */
const shortSendingMs = 5000

async function callApi(path: string, options: ApiFetchOptions): Promise<unknown> {
  const { body, auth = 'required', retryAuth = true, timeoutMs = 45_000, ...init } = options
  const method = init.method?.toUpperCase() ?? 'GET'
  const headers = new Headers(init.headers)
  if (body !== undefined && !headers.has('Content-Type')) headers.set('Content-Type', 'application/json')
  const signal = timeoutSignal(timeoutMs, init.signal)
  const refreshesBefore = countRefreshes()
  const clearingsBefore = countClearings()
  const startedAt = performance.now()

  const sent = JSON.stringify(body)
  const request = fetch(apiBaseUrl + path, { ...init, ...authorize(headers, method), method, body: sent, signal })
  if (sendingMs(sent?.length ?? 0) > shortSendingMs) void holdPageDuring(request)
  const response = await request.catch(error => raiseLostCall(error, path, signal, startedAt))
  reportApiSlow(path, performance.now() - startedAt)
  const answer = await readBody(response).catch(error => {
    // If the body of an error response can't be read, its status is still reported instead of a network failure.
    if (!response.ok && !signal.aborted) return null
    return raiseLostCall(error, path, signal, startedAt)
  })

  if (response.status === 401 && auth === 'required' && retryAuth) {
    const renewed = await renewSession(refreshesBefore).catch(error => {
      throw error instanceof TransientAuthError ? new ApiError(0, null, offlineText) : error
    })
    if (renewed) return callApi(path, { ...options, retryAuth: false })
  }
  if (!response.ok) {
    const requestId = response.headers.get('x-request-id') ?? undefined
    reportApiFailure(path, response.status, requestId)
    const message = readMessage(answer) ?? errorTextForStatus(response.status)
    throw new ApiError(response.status, answer, message, readRetryAfter(response), requestId)
  }
  if (!isRecord(answer) || !('user' in answer && 'onboarding_required' in answer)) return answer
  // A late answer must not bring a session back after the student has signed out.
  if (auth === 'public' || countClearings() === clearingsBefore) await storeSession(sessionSchema.parse(answer))
  return stripSessionTokens(answer)
}

/**
 * Sends an authorised request and returns the raw response, for downloads and streams. An error status does not throw;
 * only a request that gets no response does. After a 401 it refreshes the session and retries once.
 */
export function authedFetch(input: RequestInfo | URL, init?: RequestInit): Promise<Response> {
  const call = inForeground(fetchAuthorized(input, init))
  return init?.body ? holdPageDuring(call) : call
}

async function fetchAuthorized(input: RequestInfo | URL, init: RequestInit = {}): Promise<Response> {
  const request = input instanceof Request ? input : null
  const method = (init.method ?? request?.method ?? 'GET').toUpperCase()
  const signal = init.signal ?? request?.signal
  const address = request?.url ?? String(input)

  const send = (csrfAlways: boolean) => {
    const headers = new Headers(init.headers ?? request?.headers)
    return fetch(request?.clone() ?? input, { ...init, ...authorize(headers, method, csrfAlways) }).catch(error =>
      raiseLostCall(error, address.startsWith(apiBaseUrl) ? address.slice(apiBaseUrl.length) : address, signal),
    )
  }

  const refreshesBefore = countRefreshes()
  const response = await send(false)
  if (response.status !== 401) return response
  const renewed = await renewSession(refreshesBefore).catch(() => false)
  return renewed ? send(true) : response
}

function authorize(headers: Headers, method: string, csrfAlways = false): RequestInit {
  headers.set('Accept', 'application/json')
  if (isNativePlatform()) {
    const token = getAccessToken()
    if (token) headers.set('Authorization', `Bearer ${token}`)
    return { headers, credentials: 'omit', cache: 'no-store' }
  }
  const csrfToken = readCsrfToken()
  if (csrfToken && (csrfAlways || !['GET', 'HEAD', 'OPTIONS'].includes(method))) {
    headers.set('X-CSRF-Token', csrfToken)
  }
  return { headers, credentials: 'include', cache: 'no-store' }
}

/**
 * Handles a 401. Returns true if the session was refreshed and the call can be retried; if there is no session left,
 * clears it and returns false.
 */
async function renewSession(refreshesBefore: number): Promise<boolean> {
  if (countRefreshes() !== refreshesBefore || (await refreshSession())) return true
  await clearSession()
  return false
}

/**
 * Throws for a call whose response is missing or incomplete: the abort reason if the caller cancelled it, or an
 * `ApiError` with status 0 for a timeout or a broken connection.
 */
function raiseLostCall(
  error: unknown,
  path: string,
  signal: AbortSignal | null | undefined,
  startedAt = performance.now(),
): never {
  if (signal?.aborted && signal.reason?.name !== 'TimeoutError') throw signal.reason ?? error
  reportApiFailure(path, 0)
  noteLostCall()
  throw Object.assign(new ApiError(0, null, offlineText), { waitedMs: performance.now() - startedAt })
}

function readMessage(body: unknown): string | null {
  if (!isRecord(body)) return hasPersianText(body) ? body : null
  const { error, detail } = body
  const candidate =
    (isRecord(error) ? error.message : null) ?? (isRecord(detail) ? detail.message : detail) ?? body.message
  return hasPersianText(candidate) ? candidate : null
}

function readRetryAfter(response: Response): number | undefined {
  const seconds = Number(response.headers.get('retry-after') ?? Number.NaN)
  return Number.isFinite(seconds) ? seconds : undefined
}
