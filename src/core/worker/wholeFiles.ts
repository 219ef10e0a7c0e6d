import { cacheNames } from 'workbox-core'
import type { WorkboxPlugin } from 'workbox-core/types'
import { isHtml } from '../launch/isHtml'

/** The beginning of each file's SHA-256, by the file's address. A file without one may come as anything but a page. */
type Digests = ReadonlyMap<string, string | undefined>

/** An empty cache, which says that the precache was checked: earlier versions of the worker stored whatever came. */
const mark = 'checked-precache'

/**
 * Lets the precache take only what the build wrote. While a release is being uploaded, a server may send a page in place
 * of a script that isn't there yet, or only the beginning of one, and browsers may keep that answer for a year.
 *
 * A page that can't run one of its files asks for it with `cache: 'reload'`, and then it is stored anew.
 */
export function keepWhole(digests: Digests, cacheKeyOf: (url: string) => string): WorkboxPlugin {
  async function isWhole(url: string, answer: Response) {
    const digest = digests.get(new URL(url).pathname)
    return answer.ok && (digest ? (await digestOf(answer.clone())) === digest : !isHtml(answer))
  }
  let isChecked: Promise<boolean> | undefined

  return {
    async cachedResponseWillBeUsed({ event, request, cachedResponse }) {
      if (!cachedResponse || (event as FetchEvent).request?.cache === 'reload') return null
      if (event!.type !== 'install') return cachedResponse
      isChecked ??= caches.has(mark)
      return (await isChecked) || (await isWhole(request.url, cachedResponse)) ? cachedResponse : null
    },

    async fetchDidSucceed({ event, request, response }) {
      if (event.type !== 'install') {
        if (await isWhole(request.url, response)) await store(cacheKeyOf(request.url), response.clone())
        return response
      }
      if (await isWhole(request.url, response)) return response
      const fresh = await fetch(request, { cache: 'reload' })
      if (await isWhole(request.url, fresh)) return fresh
      // The worker isn't installed then. The student stays with the version that works, and the browser soon tries again.
      throw new Error(`${request.url} is not what the build wrote`)
    },
  }
}

/** Called once the worker is installed, so that the next one needn't read all files again. */
export const markAsChecked = () => caches.open(mark)

async function digestOf(answer: Response) {
  const digest = await crypto.subtle.digest('SHA-256', await answer.arrayBuffer())
  return btoa(String.fromCharCode(...new Uint8Array(digest, 0, 6)))
}

async function store(cacheKey: string, answer: Response) {
  const cache = await caches.open(cacheNames.precache)
  // Without room for it, the page still gets the answer.
  await cache.put(cacheKey, answer).catch(() => {})
}
