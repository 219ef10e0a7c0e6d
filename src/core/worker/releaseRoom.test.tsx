import { deflateRawSync } from 'node:zlib'
import { expect, onTestFinished, test, vi } from 'vitest'
import { cacheNames } from 'workbox-core'
import { isDeviceFull } from '../storage/deviceFull'
import { sum } from '../sum'
import { dropUnfinishedFiles, requireRoom, storeFileList } from './releaseRoom'

/** A browser's caches, by their names. They compress what they take, and have room for so many bytes. */
function stubCaches(stored: Record<string, string[]>, room = Number.POSITIVE_INFINITY) {
  const all = Object.entries(stored).map(
    ([name, urls]) => [name, new Map(urls.map(url => [url, new Response()]))] as const,
  )
  const entries = new Map(all)
  // Deflate looks back 32 KiB at most, so noise repeated in blocks of 64 KiB keeps its full weight
  // here, as the room check needs. Cloning leaves the stored answer's body unread.
  const weigh = async (answer: Response) => deflateRawSync(await answer.clone().arrayBuffer()).length
  const urlOf = (file: Request | string) => (typeof file === 'string' ? file : file.url)
  const open = (name: string) => ({
    keys: async () => [...entries.get(name)!.keys()].map(url => ({ url })),
    match: async (file: Request) => entries.get(name)!.get(file.url)?.clone(),
    put: async (url: string, answer: Response) => {
      const answers = [answer, ...[...entries.values()].flatMap(files => [...files.values()])]
      const sizes = await Promise.all(answers.map(weigh))
      // Thrown before the entry is set, so a failed `put` leaves the cache as it was.
      if (sum(sizes) > room) throw new DOMException('Full', 'QuotaExceededError')
      entries.get(name)!.set(url, answer)
    },
    delete: async (file: Request | string) => entries.get(name)!.delete(urlOf(file)),
  })
  const match = async (url: string, { cacheName }: { cacheName: string }) => entries.get(cacheName)!.get(url)?.clone()
  vi.stubGlobal('caches', { keys: async () => [...entries.keys()], open: async (name: string) => open(name), match })
  onTestFinished(() => void vi.unstubAllGlobals())
  return { list: (name: string, files: string[]) => storeFileList(open(name) as never, files), open, entries }
}

test.each([
  ['all of the running release', ['/a', '/b'], ['/a', '/b']],
  ['everything, if the running release is too old to have a list', null, ['/a', '/b', '/new']],
])('when a new release does not fit, the device keeps %s', async (_, files, expected) => {
  const { list, entries } = stubCaches({
    [cacheNames.precache]: ['/a', '/b', '/new'],
    'pages-precache-running': ['/'],
    'pages-precache-unfinished': [],
  })
  if (files) await list('pages-precache-running', files)
  // This cache has a list but no page at '/', so its list doesn't count, and '/new' is dropped
  // although it is named there.
  await list('pages-precache-unfinished', ['/a', '/new'])
  await dropUnfinishedFiles()
  expect([...entries.get(cacheNames.precache)!.keys()]).toEqual(expected)
})

// The room is 1,200,000 bytes and the cover takes 400,000. For 900,000 bytes, 904,096 are tried as
// 14 blocks, 917,504 bytes, which is too much beside the cover. Less the cover's size, 8 blocks
// fit, so the cover goes. For 1,500,000 even the reduced trial of 17 blocks fails.
test.each([
  ['fits beside the covers', 500_000, true, 1],
  ['fits in their place', 900_000, true, 0],
  ['fits neither way, and they stay', 1_500_000, false, 1],
])('a release that %s', async (_, bytes, isTaken, covers) => {
  const { open, entries } = stubCaches({ [cacheNames.precache]: ['/a'], 'book-covers': [] }, 1_200_000)
  const cover = new Uint8Array(400_000).map(() => Math.random() * 256)
  await open('book-covers').put('/cover', new Response(cover))
  const check = requireRoom(
    new Map([
      ['/a', 5_000_000],
      ['/new', bytes],
    ]),
  )
  if (isTaken) await check
  else await expect(check).rejects.toSatisfy(isDeviceFull)
  expect(entries.get('book-covers')!.size).toBe(covers)
  // The trial file must be gone again, whether it fitted or not.
  expect([...entries.get(cacheNames.precache)!.keys()]).toEqual(['/a'])
})
