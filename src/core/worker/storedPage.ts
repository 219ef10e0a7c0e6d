/** Each build of the service worker has a cache for its page. Its name is this and a hash. */
export const pagesCachePrefix = 'pages-precache-'

/**
 * Makes the running service worker get the page from the server from now on. A worker that is just being installed may
 * have stored its page too, but later.
 */
export async function forgetStoredPage() {
  const oldest = (await caches.keys()).find(name => name.startsWith(pagesCachePrefix))
  if (oldest) await caches.delete(oldest)
}
