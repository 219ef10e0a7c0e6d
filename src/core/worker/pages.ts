import { wait } from '../time/wait'

declare const self: ServiceWorkerGlobalScope
/** Put in by the build; it differs for every one. */
declare const buildId: string

// The name holds "precache", by which a sign-out knows what to leave. Each build has its own page, whose scripts it
// also has: one that was stored in passing could name scripts that are nowhere on the device.
const pagesCache = `pages-precache-${buildId}`
const longestWait = 2000

/** Every path draws from the same page, so one is enough for all. */
export async function storePage() {
  const cache = await caches.open(pagesCache)
  await cache.add(new Request('/', { cache: 'reload' }))
}

export async function dropOldPages() {
  const names = await caches.keys()
  const old = names.filter(name => name.startsWith('pages-precache-') && name !== pagesCache)
  await Promise.all(old.map(name => caches.delete(name)))
}

export function isPage({ request, url }: { request: Request; url: URL }) {
  // A link may also lead to a file, or to one that the API hands out.
  const isFile = /^\/api\/|\.\w+$/.test(url.pathname)
  return request.destination === 'document' && url.origin === self.location.origin && !isFile
}

/** The network's page, or the stored one when the network fails, is in trouble or takes its time. */
export async function openPage(event: FetchEvent): Promise<Response> {
  const fresh = Promise.resolve(event.preloadResponse).then(response => response ?? fetch(event.request))
  const stored = await caches.match('/', { cacheName: pagesCache })
  if (!stored) return fresh
  event.waitUntil(fresh.catch(() => {}))
  const answer = fresh.then(
    response => (response.status < 500 ? response : stored),
    () => stored,
  )
  return Promise.race([answer, wait(longestWait).then(() => stored)])
}
