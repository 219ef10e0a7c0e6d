import { expect, onTestFinished, test, vi } from 'vitest'
import { cacheNames } from 'workbox-core'
import { dropUnfinishedFiles, storeFileList } from './releaseRoom'

/** A browser's caches, by their names. They hold no answers but those that are put in. */
function stubCaches(stored: Record<string, string[]>) {
  const all = Object.entries(stored).map(
    ([name, urls]) => [name, new Map(urls.map(url => [url, new Response()]))] as const,
  )
  const entries = new Map(all)
  const open = (name: string) => ({
    keys: async () => [...entries.get(name)!.keys()].map(url => ({ url })),
    put: async (url: string, answer: Response) => entries.get(name)!.set(url, answer),
    delete: async ({ url }: Request) => entries.get(name)!.delete(url),
  })
  const match = async (url: string, { cacheName }: { cacheName: string }) => entries.get(cacheName)!.get(url)?.clone()
  vi.stubGlobal('caches', { keys: async () => [...entries.keys()], open: async (name: string) => open(name), match })
  onTestFinished(() => void vi.unstubAllGlobals())
  return { list: (name: string, files: string[]) => storeFileList(open(name) as never, files), entries }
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
  await list('pages-precache-unfinished', ['/a', '/new'])
  await dropUnfinishedFiles()
  expect([...entries.get(cacheNames.precache)!.keys()]).toEqual(expected)
})
