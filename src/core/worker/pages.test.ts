import { expect, test, vi } from 'vitest'

vi.stubGlobal('buildId', 'now')
const stored = new Response('stored')
vi.stubGlobal('caches', { match: async () => stored })
const { isPage, openPage } = await import('./pages')

const after = (delayMs: number, status: number) =>
  new Promise<Response>(resolve => setTimeout(resolve, delayMs, new Response('fresh', { status })))

test.each([
  ['in time', () => after(1500, 200), 'fresh'],
  ['with its own refusal', () => after(0, 404), 'fresh'],
  ['in trouble', () => after(0, 502), 'stored'],
  ['too late', () => after(2500, 200), 'stored'],
  ['not at all', () => Promise.reject(new TypeError('offline')), 'stored'],
])('a network that answers %s', async (_, network, page) => {
  vi.useFakeTimers()
  vi.stubGlobal('fetch', network)
  const answer = openPage({ request: new Request('http://app/'), waitUntil: () => {} } as unknown as FetchEvent)
  await vi.runAllTimersAsync()
  expect(await (await answer).clone().text()).toBe(page)
  vi.useRealTimers()
})

test.each([
  ['/profile/security', true],
  ['/images/preview/a.webp', false],
  ['/api/v1/library/resources/7/file', false],
])('a link to %s opens a page: %s', (path, expected) => {
  const request = { destination: 'document' } as Request
  expect(isPage({ request, url: new URL(path, location.origin) })).toBe(expected)
})
