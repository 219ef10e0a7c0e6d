import { CacheableResponsePlugin } from 'workbox-cacheable-response'
import { clientsClaim } from 'workbox-core'
import { ExpirationPlugin } from 'workbox-expiration'
import { enable as enableNavigationPreload } from 'workbox-navigation-preload'
import { PrecacheController, PrecacheRoute } from 'workbox-precaching'
import { registerRoute } from 'workbox-routing'
import { CacheFirst, StaleWhileRevalidate } from 'workbox-strategies'
import { foregroundLock } from '../api/foreground'
import { isHtml } from '../launch/isHtml'
import { isDeviceFull } from '../storage/deviceFull'
import { dropOldPages, isPage, openPage, storePage } from './pages'
import { openNotification, receivePush } from './pushes'
import { dropUnfinishedFiles, requireRoom } from './releaseRoom'
import { keepWhole, markAsChecked } from './wholeFiles'
import { tellWindows } from './windows'

declare const self: ServiceWorkerGlobalScope
/** The build puts the list of the files to precache in the place of this name. */
declare const precacheList: { url: string; revision: string | null; size: number; digest?: string }[]

/** TypeScript has no type for this event, because only some browsers support Background Sync. */
interface SyncEvent extends ExtendableEvent {
  tag: string
}

const files = precacheList

void self.skipWaiting()
clientsClaim()
enableNavigationPreload()

/** Resolves once no window does anything that the student waits for. */
const untilUnhurried = () => self.navigator.locks?.request(foregroundLock, () => {})

// The app is stored file by file, and none is begun while the student waits for something.
const precache: PrecacheController = new PrecacheController({
  plugins: [
    {
      async requestWillFetch({ request, event }) {
        if (event?.type === 'install') await untilUnhurried()
        return request
      },
    },
    keepWhole(new Map(files.map(({ url, digest }) => [url, digest])), url => precache.getCacheKeyForURL(url)!),
  ],
})
precache.addToCacheList(files)
registerRoute(new PrecacheRoute(precache, { cleanURLs: false, directoryIndex: '' }))

const daySeconds = 24 * 60 * 60
registerRoute(
  ({ url }) => /^\/api\/v1\/library\/books\/[^/]+\/cover$/.test(url.pathname),
  // A cover's URL has its version in the query, so a cached cover never goes stale.
  new CacheFirst({
    cacheName: 'book-covers',
    plugins: [
      new CacheableResponsePlugin({ statuses: [200] }),
      new ExpirationPlugin({ maxEntries: 400, maxAgeSeconds: 90 * daySeconds, purgeOnQuotaError: true }),
    ],
  }),
)
registerRoute(isPage, ({ event }) => openPage(event as FetchEvent))
registerRoute(
  ({ url, request, sameOrigin }) =>
    sameOrigin &&
    !url.pathname.startsWith('/api/') &&
    ['script', 'style', 'font', 'image'].includes(request.destination),
  new StaleWhileRevalidate({
    cacheName: 'assets',
    plugins: [
      { cacheWillUpdate: async ({ response }) => (response.status === 200 && !isHtml(response) ? response : null) },
      new ExpirationPlugin({ maxEntries: 200, maxAgeSeconds: 30 * daySeconds, purgeOnQuotaError: true }),
    ],
  }),
)

self.addEventListener('install', event => event.waitUntil(storeRelease(event)))

async function storeRelease(event: ExtendableEvent) {
  const keyOf = (url: string) => precache.getCacheKeyForURL(url)!
  await untilUnhurried()
  try {
    await requireRoom(new Map(files.map(({ url, size }) => [keyOf(url), size])))
    await precache.install(event)
    // The page comes last: when an installation failed beside it, WebKit lost the page, also for the next try.
    await storePage(files.map(({ url }) => keyOf(url)))
  } catch (error) {
    // What came before a dropped line is kept, and needn't be fetched again.
    if (isDeviceFull(error)) await dropUnfinishedFiles()
    throw error
  }
}

self.addEventListener('activate', event => {
  // The 'cross-origin' and 'apis' caches are left over from an earlier version of the worker.
  event.waitUntil(
    Promise.all([
      precache.activate(event),
      markAsChecked(),
      dropOldPages(),
      caches.delete('cross-origin'),
      caches.delete('apis'),
    ]),
  )
})

self.addEventListener('message', event => {
  if (event.data?.type === 'SKIP_WAITING') void self.skipWaiting()
})

self.addEventListener('sync', event => {
  const { tag } = event as SyncEvent
  if (tag === 'orvane-study-outbox') (event as SyncEvent).waitUntil(tellWindows({ type: 'ORVANE_STUDY_SYNC' }))
})

self.addEventListener('push', event => event.waitUntil(receivePush(event.data)))

self.addEventListener('notificationclick', event => event.waitUntil(openNotification(event.notification)))
