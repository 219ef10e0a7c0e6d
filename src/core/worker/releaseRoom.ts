import { cacheNames } from 'workbox-core'
import { isDeviceFull } from '../storage/deviceFull'
import { sum } from '../sum'
import { pagesCachePrefix } from './storedPage'

// A new release is stored beside the one that runs. A device that has no room for both must not download it at each
// start, and must not be left with half of it, or not even a photo for a note would fit.

/** With its headers, and because a disk gives out whole blocks, a file takes up to this much more than its own size. */
const bytesAround = 4096

/**
 * Throws a QuotaExceededError if the device has no room for those of the files that it lacks. Pictures that can be fetched
 * again give way to them, but only if that is enough.
 */
export async function requireRoom(sizes: ReadonlyMap<string, number>) {
  const precache = await caches.open(cacheNames.precache)
  const stored = new Set((await precache.keys()).map(({ url }) => url))
  const missing = sum([...sizes].flatMap(([key, size]) => (stored.has(key) ? [] : size + bytesAround)))
  if (!missing || (await hasRoom(precache, missing))) return
  const spare = await findSpareFiles()
  const isEnough = await hasRoom(precache, missing - sum(spare.map(({ bytes }) => bytes)))
  if (!isEnough) throw new DOMException('The device has no room for the release', 'QuotaExceededError')
  await Promise.all(spare.map(({ remove }) => remove()))
}

/** As at a sign-out, only the caches with "precache" in their names are needed. */
async function findSpareFiles() {
  const spare: { bytes: number; remove: () => Promise<boolean> }[] = []
  for (const name of await caches.keys()) {
    if (name.includes('precache')) continue
    const cache = await caches.open(name)
    for (const file of await cache.keys()) {
      const { size = 0 } = (await (await cache.match(file))?.blob()) ?? {}
      // A whole cache that is deleted takes up its room for as long as a page or the older worker has it open.
      spare.push({ bytes: size, remove: () => cache.delete(file) })
    }
  }
  return spare
}

/** Firefox compresses what it stores, in blocks of this size. So zeros take no room there, but noise that repeats does. */
const blockBytes = 65_536

/** Browsers don't tell how much room there really is. So as much is stored as the files will take, for a moment. */
async function hasRoom(cache: Cache, bytes: number) {
  const address = '/room'
  const noise = new Blob([crypto.getRandomValues(new Uint8Array(blockBytes))])
  const blocks = Array(Math.ceil(Math.max(0, bytes) / blockBytes)).fill(noise)
  try {
    await cache.put(address, new Response(new Blob(blocks)))
    return true
  } catch (error) {
    return !isDeviceFull(error)
  } finally {
    await cache.delete(address)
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
