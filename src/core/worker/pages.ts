import { isOwnMachine } from '../updates/isOwnMachine'
import { storeFileList } from './releaseRoom'
import { pagesCachePrefix } from './storedPage'

declare const self: ServiceWorkerGlobalScope
/** The build injects this hash, which changes whenever the page or a precached file does. */
declare const buildId: string
/** The build injects the scripts and styles that its page names. */
declare const firstFiles: string[]

// The name must contain "precache", because the wipe at sign-out spares only such caches. Each build caches its own
// page at install time, together with its scripts. A page cached from a later navigation could belong to another build
// and refer to scripts that are not on the device.
const pagesCache = pagesCachePrefix + buildId

/**
 * Caches the HTML page, which completes the release whose files have these keys. Every path is rendered from the same
 * page, so one copy serves them all. While a release is being uploaded, the server may still have the earlier build's
 * page, whose scripts would soon be gone.
 */
export async function storePage(files: Iterable<string>) {
  const answer = await fetch('/', { cache: 'reload' })
  const page = await answer.clone().text()
  if (!answer.ok || !firstFiles.every(file => page.includes(file))) throw new Error("The page is not this build's")
  const cache = await caches.open(pagesCache)
  await storeFileList(cache, files)
  await cache.put('/', answer)
}

export async function dropOldPages() {
  const names = await caches.keys()
  const old = names.filter(name => name.startsWith(pagesCachePrefix) && name !== pagesCache)
  await Promise.all(old.map(name => caches.delete(name)))
}

export function isPage({ request, url }: { request: Request; url: URL }) {
  // A navigation may also lead to a static file or to a download from the API, and neither is a page.
  const isFile = /^\/api\/|\.\w+$/.test(url.pathname)
  return request.destination === 'document' && url.origin === self.location.origin && !isFile
}

/**
 * Returns the cached page at once: on a bad network a student would wait long for what is already on the device. The
 * launch looks for a newer build meanwhile. On the developer's own machine there are no updates, so the server comes
 * first there.
 */
export async function openPage(event: FetchEvent): Promise<Response> {
  const fetchPage = async () => (await event.preloadResponse) ?? fetch(event.request)
  const stored = await caches.match('/', { cacheName: pagesCache })
  if (!stored) return fetchPage()
  if (isOwnMachine()) return fetchPage().catch(() => stored)
  // The browser complains about a preloaded answer that nobody awaits.
  event.waitUntil(Promise.resolve(event.preloadResponse).catch(() => {}))
  return stored
}
