import { beforeEach, expect, test, vi } from 'vitest'
import { clearCsrfToken, readCsrfToken, storeCsrfToken } from '../api/csrfToken'
import { fakeServer, openPage, secrets, sessionOf } from '../testPage'

const refused = { status: 401, body: { error: { code: 'AUTHENTICATION_REQUIRED' } } }

beforeEach(() => {
  localStorage.clear()
  secrets.clear()
  clearCsrfToken()
})

test('offline, the last session of the device opens the app', async () => {
  const page = await openPage()
  fakeServer(() => ({ body: sessionOf('a') }))
  await page.loadSession()

  const offline = await openPage()
  fakeServer(() => undefined)
  expect(await offline.loadSession()).toMatchObject({ user: { id: 'a' }, password_enabled: true, offline: true })
  expect(offline.isOwnerSignedIn()).toBe(true)

  localStorage.setItem('velmor.account-owner:v1', 'b')
  const foreign = await openPage()
  await expect(foreign.loadSession()).rejects.toMatchObject({ name: 'TransientAuthError' })
})

test('in the shell the tokens are kept out of the session that screens see', async () => {
  secrets.set('orvane.auth.refresh.v1', 'refresh-1')
  const page = await openPage({ native: true })
  const server = fakeServer(() => ({ body: sessionOf('a', { access_token: 'access', refresh_token: 'refresh-2' }) }))
  const session = await page.loadSession()
  expect(server.calls[0]!.body).toEqual({ refresh_token: 'refresh-1' })
  expect(page.getAccessToken()).toBe('access')
  expect(JSON.stringify([session, { ...localStorage }])).not.toMatch(/access"|refresh-/)
})

test('a sign-out that never reached the server is finished by the next page', async () => {
  storeCsrfToken('csrf')
  const page = await openPage()
  await page.claimAccountOwner(sessionOf('a'))
  fakeServer(() => undefined)
  await expect(page.logout()).rejects.toMatchObject({ status: 0 })

  // The server's session cookie is still valid at this point.
  const offline = await openPage()
  expect(await offline.loadSession()).toBe(null)
  const online = await openPage()
  const server = fakeServer(({ method }) => ({ body: method === 'GET' ? sessionOf('a') : null }))
  expect(await online.loadSession()).toBe(null)
  expect(server.sent()).toEqual(['GET /api/v1/auth/session', 'POST /api/v1/auth/logout'])
  expect(server.calls[1]!.headers.get('X-CSRF-Token')).toBe('csrf-of-a')
  expect(readCsrfToken()).toBe(null)

  // The server has confirmed the sign-out, so the next session that it returns is accepted again.
  expect(await online.loadSession()).toMatchObject({ user: { id: 'a' } })
})

test('a new sign-in ends the wait for an old sign-out', async () => {
  const page = await openPage()
  fakeServer(() => undefined)
  await page.logout().catch(() => {})
  const next = await openPage()
  fakeServer(() => ({ body: sessionOf('b') }))
  await next.apiFetch('/api/v1/auth/verify', { method: 'POST', auth: 'public' })
  expect(await next.loadSession()).toMatchObject({ user: { id: 'b' } })
})

test('sign-out sends first, then empties the device, and holds back every sync until the next sign-in', async () => {
  const page = await openPage()
  await page.claimAccountOwner(sessionOf('a'))
  localStorage.setItem('study-shelf', '{}')
  const steps: string[] = []
  page.registerPreLogoutHook(() => steps.push('flush'))
  page.registerPreLogoutHook(() => Promise.reject(new Error('offline')))
  page.registerPreLogoutHook(() => steps.push('drop device'))
  page.registerWipeHook(() => steps.push('wipe'))
  fakeServer(({ path }) => {
    steps.push(path)
    return {}
  })
  await page.whenSessionClaimed()
  await page.logout()

  expect(steps).toEqual(['flush', 'drop device', '/api/v1/auth/logout', 'wipe'])
  expect({ ...localStorage }).toEqual({ 'velmor.account-owner:v1': '' })
  expect(page.isOwnerSignedIn()).toBe(false)
  const claimed = vi.fn()
  page.whenSessionClaimed().then(claimed)
  await new Promise(resolve => setTimeout(resolve, 5))
  expect(claimed).not.toHaveBeenCalled()
})

test('answers that were on their way at sign-out do not bring the session back', async () => {
  secrets.set('orvane.auth.refresh.v1', 'refresh-1')
  const page = await openPage({ native: true })
  let send = () => {}
  const signOut = new Promise<void>(resolve => (send = resolve))
  const late = { body: sessionOf('a', { access_token: 'access', refresh_token: 'refresh-2' }) }
  fakeServer(() => signOut.then(() => late))
  const refresh = page.refreshSession()
  const change = page.apiFetch('/api/v1/me/security/password', { method: 'POST' })
  await vi.waitFor(() => expect(fetch).toHaveBeenCalledTimes(2))
  await page.clearSession()
  send()
  expect(await refresh).toBe(null)
  await change
  expect([secrets.size, page.getAccessToken()]).toEqual([0, null])
})

test('without named locks a stored lease lets one window refresh at a time', async () => {
  vi.useFakeTimers()
  try {
    storeCsrfToken('csrf')
    const lease = 'orvane.auth.refresh.lock.v1'
    // This lease was left behind by a window that was closed in the middle of a refresh.
    localStorage.setItem(lease, JSON.stringify({ owner: 'closed', expiresAt: Date.now() + 3000 }))
    const page = await openPage()
    const server = fakeServer(() => {
      expect(JSON.parse(localStorage.getItem(lease)!).expiresAt).toBe(Date.now() + 15_000)
      return refused
    })
    const refresh = page.refreshSession()
    await vi.advanceTimersByTimeAsync(2900)
    expect(server.calls).toHaveLength(0)
    await vi.advanceTimersByTimeAsync(200)
    expect(await refresh).toBe(null)
    expect(server.calls).toHaveLength(1)
    expect(localStorage.getItem(lease)).toBe(null)
  } finally {
    vi.useRealTimers()
  }
})

test.each([
  ['online', { body: null }, false, 'loads the sign-in page'],
  ['offline, with the worker that keeps the pages', undefined, true, 'loads the sign-in page'],
  ['offline without it', undefined, false, 'changes the route'],
])('leaving %s', async (_, answer, worker, outcome) => {
  const router = { loadPage: vi.fn(), replacePath: vi.fn() }
  vi.doMock('../history/router', () => router)
  Object.defineProperty(navigator, 'serviceWorker', { value: { controller: worker ? {} : null }, configurable: true })
  fakeServer(() => answer)
  const page = await openPage()
  page.registerUnsentCount(() => Promise.reject(new Error('the database is gone')))
  page.registerUnsentCount(() => 3)
  expect(await page.countUnsentEvents()).toBe(3)

  await page.logoutToSignIn('/#/home')
  const [used, unused] = outcome === 'changes the route' ? ['replacePath', 'loadPage'] : ['loadPage', 'replacePath']
  expect(vi.mocked(router[used as 'loadPage']).mock.lastCall?.[0]).toBe('/auth/mobile?returnTo=%2F%23%2Fhome')
  expect(router[unused as 'loadPage']).not.toHaveBeenCalled()
})
