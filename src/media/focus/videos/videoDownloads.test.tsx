import { Blob as StorableBlob } from 'node:buffer'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { listSavedVideos, readVideoFile, readVideoPoster } from './savedVideos'
import { makeVideo } from './testVideos'
import {
  cancelVideoDownload,
  downloadFocusVideo,
  initVideoDownloads,
  removeVideoDownload,
  useVideoDownloads,
} from './videoDownloads'

let requested: string[]
let answers: Record<string, () => Response | Promise<Response>>

beforeEach(async () => {
  requested = []
  answers = {}
  // The test page's own blobs cannot be stored.
  vi.stubGlobal('Blob', StorableBlob)
  vi.stubGlobal('fetch', async (address: string, { signal }: RequestInit) => {
    requested.push(address)
    return Promise.race([
      answers[address]?.() ?? new Response('film'),
      new Promise<never>((_, reject) => signal?.addEventListener('abort', () => reject(signal.reason))),
    ])
  })
  await initVideoDownloads()
})

afterEach(async () => {
  vi.useRealTimers()
  for (const { id } of (await listSavedVideos())!) await removeVideoDownload(id)
  useVideoDownloads.setState({ failed: new Set() })
})

const never = () => new Promise<Response>(() => {})
const refuse = (status: number) => () => new Response(null, { status })
const failedIds = () => [...useVideoDownloads.getState().failed]

test('a video is kept with its poster, and also without one that fails', async () => {
  answers['/lost.webp'] = refuse(404)
  await Promise.all([
    downloadFocusVideo(makeVideo('lake', { poster_url: '/lake.webp' })),
    downloadFocusVideo(makeVideo('lake')),
    downloadFocusVideo(makeVideo('hills', { poster_url: '/lost.webp' })),
  ])
  expect(requested).toEqual(['/lake.webm', '/lake.webp', '/hills.webm', '/lost.webp'])
  expect([...useVideoDownloads.getState().saved.keys()]).toEqual(['lake', 'hills'])
  expect(await (await readVideoFile('lake'))?.text()).toBe('film')
  expect(await readVideoPoster('lake')).toBeTruthy()
  expect(await readVideoPoster('hills')).toBeUndefined()
})

test('a cancelled download leaves no mark, and the next one has its turn', async () => {
  answers['/lake.webm'] = never
  const downloads = ['lake', 'hills', 'snow'].map(id => downloadFocusVideo(makeVideo(id)))
  await vi.waitFor(() => expect(requested).toEqual(['/lake.webm']))
  cancelVideoDownload('hills')
  cancelVideoDownload('lake')
  await Promise.all(downloads)
  expect(requested).toEqual(['/lake.webm', '/snow.webm'])
  expect(failedIds()).toEqual([])
  expect((await listSavedVideos())!.map(({ id }) => id)).toEqual(['snow'])
})

test('a download from which nothing comes has failed', async () => {
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] })
  answers['/lake.webm'] = never
  const download = downloadFocusVideo(makeVideo('lake'))
  await vi.waitFor(() => expect(requested).toHaveLength(1))
  await vi.advanceTimersByTimeAsync(30_000)
  await download
  expect([failedIds(), useVideoDownloads.getState().active.size]).toEqual([['lake'], 0])
})

test.each([
  ['that the server still offers is fetched through a fresh link', 'lake', []],
  ['that is no longer offered has failed', 'other', ['lake']],
])('a video with an ended link %s', async (_, offered, failed) => {
  answers['/old.webm'] = refuse(403)
  const videos = [makeVideo(offered, { url: '/fresh.webm' })]
  answers['/api/v1/study/focus-videos'] = () => Response.json({ videos, expires_at: '2030-01-01T00:00:00Z' })
  await downloadFocusVideo(makeVideo('lake', { url: '/old.webm' }))
  expect(failedIds()).toEqual(failed)
})
