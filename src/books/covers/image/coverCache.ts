import { createEmitter } from '@/core/emitter'
import { fetchCoverBlob } from './fetchCoverBlob'

// In the Android app an image element can't carry the student's token, so covers are fetched here. The device keeps
// them: they show at once at every start, also offline, and are compared with the server's once per page load.

const cacheName = 'study-covers-v1'

interface CoverEntry {
  ready: Promise<string | null>
  /** What an image element shows. */
  src?: string
}

const entries = new Map<string, CoverEntry>()
const replacements = createEmitter<{ address: string; src: string }>()

export const knownCover = (address: string) => entries.get(address)?.src

/** Calls the listener when the server turns out to have another image. */
export function watchCover(address: string, listener: (src: string) => void) {
  return replacements.subscribe(cover => {
    if (cover.address === address) listener(cover.src)
  })
}

/** The image for an address, loaded once however many views show it; null when it can't be had now. */
export function loadCover(address: string): Promise<string | null> {
  const known = entries.get(address)
  if (known) return known.ready
  const entry: CoverEntry = { ready: Promise.resolve(null) }
  entries.set(address, entry)
  entry.ready = findCover(address, entry).then(src => {
    // A recheck may have been faster.
    if (src) entry.src ??= src
    else entries.delete(address)
    return entry.src ?? null
  })
  return entry.ready
}

async function findCover(address: string, entry: CoverEntry) {
  const cache = await openCache()
  const stored = cache && (await findStored(cache, address))
  if (cache && stored) {
    recheck(cache, address, entry, stored)
    return URL.createObjectURL(stored)
  }
  const blob = await fetchCoverBlob(address)
  if (!blob) return null
  if (cache) store(cache, address, blob)
  return URL.createObjectURL(blob)
}

async function openCache() {
  try {
    return await caches.open(cacheName)
  } catch {
    return null
  }
}

/** The same cover in the same width, whatever its version. */
function isSameCover(one: string, other: string) {
  const [a, b] = [new URL(one, location.href), new URL(other, location.href)]
  return a.origin + a.pathname === b.origin + b.pathname && a.searchParams.get('w') === b.searchParams.get('w')
}

async function findStored(cache: Cache, address: string): Promise<Blob | null> {
  try {
    const exact = await cache.match(address)
    if (exact) return await exact.blob()
    const older = (await cache.keys()).find(({ url }) => isSameCover(url, address))
    return (older && (await (await cache.match(older))?.blob())) ?? null
  } catch {
    return null
  }
}

async function store(cache: Cache, address: string, blob: Blob) {
  try {
    const replaced = (await cache.keys()).filter(({ url }) => isSameCover(url, address))
    await Promise.all(replaced.map(request => cache.delete(request)))
    await cache.put(address, new Response(blob, { headers: { 'Content-Type': blob.type } }))
  } catch {}
}

async function recheck(cache: Cache, address: string, entry: CoverEntry, shown: Blob) {
  const blob = await fetchCoverBlob(address, 'recheck')
  if (!blob) {
    window.addEventListener('online', () => recheck(cache, address, entry, shown), { once: true })
    return
  }
  store(cache, address, blob)
  if (await hasSameBytes(blob, shown)) return
  const src = URL.createObjectURL(blob)
  entry.src = src
  replacements.emit({ address, src })
}

async function hasSameBytes(one: Blob, other: Blob) {
  if (one.size !== other.size) return false
  const [a, b] = await Promise.all([one, other].map(async blob => new Uint8Array(await blob.arrayBuffer())))
  return a!.every((byte, index) => byte === b![index])
}
