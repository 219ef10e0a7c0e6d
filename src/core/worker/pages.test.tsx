import { expect, test, vi } from 'vitest'

vi.stubGlobal('buildId', 'now')
const stored = new Response('stored')
vi.stubGlobal('caches', { match: async () => stored })
const { isPage, openPage } = await import('./pages')

test.each([
  ['the site, at once', 'velmor.ir', () => new Promise(() => {}), 'stored'],
  ["the developer's own machine, from its server", 'localhost', async () => new Response('fresh'), 'fresh'],
  ["the developer's own machine, if its server is off", 'localhost', () => Promise.reject(new TypeError()), 'stored'],
])('a stored page opens on %s', async (_, hostname, fetch, page) => {
  vi.stubGlobal('location', { hostname, origin: location.origin })
  vi.stubGlobal('fetch', fetch)
  const answer = await openPage({ request: new Request('http://app/'), waitUntil: () => {} } as unknown as FetchEvent)
  expect(await answer.clone().text()).toBe(page)
})

test.each([
  ['/profile/security', true],
  ['/images/preview/a.webp', false],
  ['/api/v1/library/resources/7/file', false],
])('a link to %s opens a page: %s', (path, expected) => {
  const request = { destination: 'document' } as Request
  expect(isPage({ request, url: new URL(path, location.origin) })).toBe(expected)
})
