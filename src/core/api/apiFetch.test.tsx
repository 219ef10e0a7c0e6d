import { beforeEach, expect, test, vi } from 'vitest'
import { fakeServer, openPage, secrets, sessionOf } from '../testPage'
import type { ApiError } from './apiError'
import { clearCsrfToken, readCsrfToken, storeCsrfToken } from './csrfToken'

const offlineText = 'به سرور وصل نشدیم؛ اینترنتت رو چک کن و دوباره امتحان کن.'
const refusal = { status: 401, body: { error: { code: 'AUTHENTICATION_REQUIRED', message: 'Sign in' } } }

beforeEach(() => {
  localStorage.clear()
  secrets.clear()
  clearCsrfToken()
})

test('six calls with an expired token share one refresh, and each is repeated once', async () => {
  secrets.set('orvane.auth.refresh.v1', 'refresh-1')
  const page = await openPage({ native: true })
  const server = fakeServer(async ({ path, headers }) => {
    // This call gets its 401 after the refresh has finished, and must not start a second one.
    if (path === '/api/v1/call/5') await new Promise(resolve => setTimeout(resolve, 30))
    if (path === '/api/v1/auth/refresh') {
      return { body: sessionOf('a', { access_token: 'access-2', refresh_token: 'refresh-2' }) }
    }
    return headers.get('Authorization') === 'Bearer access-2' ? { body: path } : refusal
  })
  const paths = Array.from({ length: 6 }, (_, index) => `/api/v1/call/${index}`)

  expect(await Promise.all(paths.map(path => page.apiFetch(path)))).toEqual(paths)
  expect(server.sent().filter(call => call === 'POST /api/v1/auth/refresh')).toHaveLength(1)
  expect(server.calls).toHaveLength(13)
  expect(secrets.get('orvane.auth.refresh.v1')).toBe('refresh-2')
})

test('a refresh decides what becomes of a refused call and of the session', async () => {
  const outcome = async (refresh: Parameters<typeof fakeServer>[0]) => {
    storeCsrfToken('csrf')
    const page = await openPage()
    const server = fakeServer(call => (call.path === '/api/v1/auth/refresh' ? refresh(call) : refusal))
    const error = (await page.apiFetch('/api/v1/call').catch(error => error)) as ApiError
    return { status: error.status, message: error.message, calls: server.calls.length, session: readCsrfToken() }
  }
  const ended = { status: 401, message: 'نشستت تموم شده؛ دوباره وارد شو.' }
  const unclear = { status: 0, message: offlineText, calls: 2, session: 'csrf' }

  expect(await outcome(() => ({ body: sessionOf('a') }))).toEqual({ ...ended, calls: 3, session: 'csrf-of-a' })
  expect(await outcome(() => refusal)).toEqual({ ...ended, calls: 2, session: null })
  expect(await outcome(() => ({ status: 503 }))).toEqual(unclear)
  expect(await outcome(() => undefined)).toEqual(unclear)
  // A proxy replies with its own HTML error page, as it may during a deploy.
  expect(await outcome(() => ({ status: 404, body: '<html>' }))).toEqual(unclear)
})

test('what one student left to send never goes out under the next', async () => {
  const page = await openPage()
  await page.claimAccountOwner(sessionOf('a'))
  storeCsrfToken('csrf')
  const server = fakeServer(({ path }) => (path === '/api/v1/auth/refresh' ? { body: sessionOf('b') } : refusal))
  const settled = vi.fn()
  page.apiFetch('/api/v1/study/sync', { method: 'POST', body: { events: [1] } }).then(settled, settled)

  await vi.waitFor(() => expect(page.reloadApp).toHaveBeenCalled())
  expect(server.sent()).toEqual(['POST /api/v1/study/sync', 'POST /api/v1/auth/refresh'])
  expect(settled).not.toHaveBeenCalled()
})

test('a call that ends early: given up, out of time, or cut off', async () => {
  const page = await openPage()
  const untilAborted = ({ signal }: { signal: AbortSignal }) =>
    new Promise<never>((_, reject) => signal.addEventListener('abort', () => reject(signal.reason)))
  fakeServer(untilAborted)
  const caller = new AbortController()
  const reason = new Error('left the screen')
  const givenUp = page.apiFetch('/api/v1/call', { signal: caller.signal })
  caller.abort(reason)
  await expect(givenUp).rejects.toBe(reason)
  await expect(page.apiFetch('/api/v1/call', { timeoutMs: 5 })).rejects.toMatchObject({
    status: 0,
    message: offlineText,
  })

  const cutOff = (status: number) => {
    const body = new ReadableStream({ pull: stream => stream.error(new TypeError('network error')) })
    vi.stubGlobal('fetch', async () => new Response(body, { status }))
    return page.apiFetch('/api/v1/call')
  }
  await expect(cutOff(200)).rejects.toMatchObject({ status: 0, body: null, message: offlineText })
  await expect(cutOff(409)).rejects.toMatchObject({ status: 409, body: null })
})

test.each([
  [{ detail: { message: 'کد اشتباهه' } }, 'کد اشتباهه'],
  [{ message: 'کد اشتباهه' }, 'کد اشتباهه'],
  ['کد اشتباهه', 'کد اشتباهه'],
  [{ error: { message: 'Wrong code' }, detail: 'کد اشتباهه' }, 'اطلاعاتی که فرستادی درست نبود؛ یه بار دیگه چک کن.'],
])('the refusal %j is shown as "%s"', async (body, message) => {
  const page = await openPage()
  fakeServer(() => ({ status: 422, body, headers: { 'retry-after': '30', 'x-request-id': 'r1' } }))
  await expect(page.apiFetch('/api/v1/call', { auth: 'public' })).rejects.toMatchObject({
    status: 422,
    body,
    message,
    retryAfter: 30,
    requestId: 'r1',
  })
})

test('only a change carries the CSRF token, and a sign-in answer is kept', async () => {
  const page = await openPage()
  const server = fakeServer(({ method }) => ({ body: method === 'GET' ? null : sessionOf('a') }))
  storeCsrfToken('csrf')
  expect(await page.apiFetch('/api/v1/me')).toBe(null)
  expect(await page.apiFetch('/api/v1/auth/verify', { method: 'post', body: { code: '12345' } })).toEqual(
    sessionOf('a'),
  )
  expect(server.calls.map(({ headers }) => headers.get('X-CSRF-Token'))).toEqual([null, 'csrf'])
  expect(readCsrfToken()).toBe('csrf-of-a')
  expect(page.isOwnerSignedIn()).toBe(true)
})

test('an update waits for a photo that is being sent, and not for a small call', async () => {
  const { apiFetch } = await openPage()
  const { isPageHeld } = await import('../pageHold')
  fakeServer(async () => {
    await Promise.resolve()
    return { body: isPageHeld() }
  })
  const send = (bytes: number) => apiFetch('/api/v1/call', { method: 'POST', body: 'a'.repeat(bytes) })
  expect([await send(100_000), await send(1000)]).toEqual([true, false])
})

test('a download is repeated after a refresh with its body, and gives every answer as it is', async () => {
  const page = await openPage()
  storeCsrfToken('old')
  let bodies: string[] = []
  vi.stubGlobal('fetch', async (input: RequestInfo, init: RequestInit) => {
    if (!(input instanceof Request)) return Response.json(sessionOf('a'))
    bodies = [...bodies, `${new Headers(init.headers).get('X-CSRF-Token')} ${await input.text()}`]
    return new Response('no', { status: bodies.length === 1 ? 401 : 403 })
  })
  const request = new Request('http://localhost:3000/api/v1/chat', { method: 'POST', body: 'question' })
  expect((await page.authedFetch(request)).status).toBe(403)
  expect(bodies).toEqual(['old question', 'csrf-of-a question'])
})

test.each([
  ['without an answer', 'apiFetch', undefined, true],
  ['for a file without an answer', 'authedFetch', undefined, true],
  ['that is refused', 'apiFetch', { status: 500 }, false],
] as const)('a call %s tells the next pulse whether the line was dead', async (_, call, answer, isLost) => {
  const page = await openPage()
  const { takeLostCalls } = await import('./lostCalls')
  fakeServer(() => answer)
  await page[call]('/api/v1/call').catch(() => {})
  expect(takeLostCalls()).toBe(isLost)
})
