import { cacheNames } from 'workbox-core'
import { isDeviceFull } from '../storage/overflow'
import { sum } from '../sum'
import { pagesCachePrefix } from './storedPage'

// A new release is stored beside the one that runs. A device that has no room for both must not download it at each
// start, and must not be left with half of it, or not even a photo for a note would fit.

/** With its headers, and because a disk gives out whole blocks, a file takes up to this much more than its own size. */
const bytesAround = 4096

/** Throws a QuotaExceededError if the device has no room for those of the files that it lacks. */
export async function requireRoom(sizes: ReadonlyMap<string, number>) {
  const precache = await caches.open(cacheNames.precache)
  const stored = new Set((await precache.keys()).map(({ url }) => url))
  const missing = [...sizes].flatMap(([key, size]) => (stored.has(key) ? [] : size + bytesAround))
  if (!missing.length) return
  // Browsers don't tell how much room there really is. So as much is stored as the files will take, for a moment.
  const address = '/room'
  try {
    await precache.put(address, new Response(new Blob([new Uint8Array(sum(missing))])))
  } catch (error) {
    if (isDeviceFull(error)) throw error
  } finally {
    await precache.delete(address)
  }
}

/** The address in a release's page cache under which the keys of its files are listed. */
const listAddress = '/files'

export const storeFileList = (pages: Cache, keys: Iterable<string>) =>
  pages.put(listAddress, new Response(JSON.stringify([...keys])))

/** Removes all files that belong to no release which was stored to its end. */
export async function dropUnfinishedFiles() {
  const needed = new Set<string>()
  for (const name of await caches.keys()) {
    const page = name.startsWith(pagesCachePrefix) && (await caches.match('/', { cacheName: name }))
    if (!page) continue
    const list = await caches.match(listAddress, { cacheName: name })
    // Earlier versions of the worker stored no list, and their files can't be told from the others.
    if (!list) return
    for (const key of await list.json()) needed.add(key)
  }
  const precache = await caches.open(cacheNames.precache)
  const unfinished = (await precache.keys()).filter(({ url }) => !needed.has(url))
  await Promise.all(unfinished.map(file => precache.delete(file)))
}
