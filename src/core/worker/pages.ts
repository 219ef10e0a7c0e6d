import { wait } from '../time/wait'

declare const self: ServiceWorkerGlobalScope
/** The build injects this hash, which changes whenever the page or a precached file does. */
declare const buildId: string

// The name must contain "precache", because the wipe at sign-out spares only such caches. Each build caches its own
// page at install time, together with its scripts. A page cached from a later navigation could belong to another build
// and refer to scripts that are not on the device.
const pagesCache = `pages-precache-${buildId}`
const longestWaitMs = 2000

/** Caches the HTML page. Every path is rendered from the same page, so one copy serves them all. */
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
  // A navigation may also lead to a static file or to a download from the API, and neither is a page.
  const isFile = /^\/api\/|\.\w+$/.test(url.pathname)
  return request.destination === 'document' && url.origin === self.location.origin && !isFile
}

/** Returns the page from the network, or the cached one if the network fails, returns a 5xx or is too slow. */
export async function openPage(event: FetchEvent): Promise<Response> {
  const fresh = Promise.resolve(event.preloadResponse).then(response => response ?? fetch(event.request))
  const stored = await caches.match('/', { cacheName: pagesCache })
  if (!stored) return fresh
  event.waitUntil(fresh.catch(() => {}))
  const answer = fresh.then(
    response => (response.status < 500 ? response : stored),
    () => stored,
  )
  return Promise.race([answer, wait(longestWaitMs).then(() => stored)])
}
