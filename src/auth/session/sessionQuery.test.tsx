import { QueryClient, QueryObserver } from '@tanstack/react-query'
import { expect, test, vi } from 'vitest'
import { fakeServer, openPage, sessionOf } from '@/core/testPage'

test('on a dead line the app opens with what the device knows, until the server answers after all', async () => {
  const page = await openPage()
  fakeServer(() => ({ body: sessionOf('a') }))
  await page.loadSession()

  const { sessionQuery } = await import('./sessionQuery')
  const client = new QueryClient()
  const shown = () => client.getQueryData(sessionQuery.queryKey)
  vi.useFakeTimers()
  let answer = (_: { status?: number; body?: unknown }) => {}
  fakeServer(() => new Promise(resolve => (answer = resolve)))
  void client.prefetchQuery(sessionQuery)
  await vi.advanceTimersByTimeAsync(2900)
  expect(shown()).toBeUndefined()
  await vi.advanceTimersByTimeAsync(200)
  expect(shown()).toMatchObject({ user: { id: 'a' }, offline: true })

  answer({ body: sessionOf('a', { password_enabled: false }) })
  await vi.advanceTimersByTimeAsync(100)
  expect(shown()).toMatchObject({ password_enabled: false })
  expect(shown()).not.toHaveProperty('offline')
  vi.useRealTimers()
})

test('on a dead line a device that knows nobody asks for the number, until a session comes after all', async () => {
  localStorage.clear()
  await openPage()
  const { sessionQuery } = await import('./sessionQuery')
  const client = new QueryClient()
  const shown = () => client.getQueryData(sessionQuery.queryKey)
  vi.useFakeTimers()
  let answer = (_: { status?: number; body?: unknown }) => {}
  fakeServer(() => new Promise(resolve => (answer = resolve)))
  void client.prefetchQuery(sessionQuery)
  await vi.advanceTimersByTimeAsync(3100)
  expect(shown()).toBeNull()

  answer({ body: sessionOf('a') })
  await vi.advanceTimersByTimeAsync(100)
  expect(shown()).toMatchObject({ user: { id: 'a' } })
  vi.useRealTimers()
})

test('where the browser refuses localStorage, the number is not asked for before the server has answered', async () => {
  await openPage()
  const { sessionQuery } = await import('./sessionQuery')
  const client = new QueryClient()
  const shown = () => client.getQueryData(sessionQuery.queryKey)
  vi.stubGlobal('localStorage', null)
  vi.useFakeTimers()
  let answer = (_: { status?: number; body?: unknown }) => {}
  fakeServer(() => new Promise(resolve => (answer = resolve)))
  void client.prefetchQuery(sessionQuery)
  await vi.advanceTimersByTimeAsync(7000)
  expect(shown()).toBeUndefined()

  answer({ body: sessionOf('a') })
  await vi.advanceTimersByTimeAsync(100)
  expect(shown()).toMatchObject({ user: { id: 'a' } })
  vi.useRealTimers()
  vi.unstubAllGlobals()
})

test.each([
  ['at once', 0],
  ['after the sign-in page has shown', 4000],
])(
  'a server that fails %s is asked again, and the sign-in page stays until it knows the student',
  async (_, failsAfterMs) => {
    localStorage.clear()
    vi.useFakeTimers()
    await openPage()
    const { sessionQuery } = await import('./sessionQuery')
    let status = 503
    fakeServer(async () => {
      if (status === 503) await new Promise(resolve => setTimeout(resolve, failsAfterMs))
      return { status, body: sessionOf('a') }
    })
    const observer = new QueryObserver(new QueryClient(), sessionQuery)
    const shown: unknown[] = []
    const stop = observer.subscribe(({ data, isPending }) =>
      shown.push(isPending ? 'pending' : (data?.user.id ?? null)),
    )
    await vi.advanceTimersByTimeAsync(20_000)
    status = 200
    await vi.advanceTimersByTimeAsync(10_000)
    expect(shown.filter((value, index) => value !== shown[index - 1])).toEqual(['pending', null, 'a'])
    stop()
    vi.useRealTimers()
  },
)
