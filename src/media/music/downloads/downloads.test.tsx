import { Blob as StorableBlob } from 'node:buffer'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { downloadFraction, formatMegabytes } from '../../downloads/mediaDownload'
import { makeTrack } from '../testTracks'

/** The Android shell's player, where there is one. */
const shell = vi.hoisted(() => ({
  isThere: false,
  files: new Map<string, string>(),
  expired: new Set<string>(),
  waiting: new Map<string, (error: unknown) => void>(),
}))

vi.mock('../player/focusAudio', () => ({
  hasNativeFocusAudio: () => shell.isThere,
  nativeDownloadsSupported: async () => true,
  getFocusAudioPlugin: () => ({
    addListener: async () => {},
    downloaded: async ({ tracks }: { tracks: { id: string }[] }) => ({
      ids: tracks.map(track => track.id).filter(id => shell.files.has(id)),
    }),
    download: async ({ id, url }: { id: string; url: string }) => {
      if (url === 'slow') await new Promise((_, reject) => shell.waiting.set(id, reject))
      if (shell.expired.has(url)) throw Object.assign(new Error('refused'), { data: { error: 'expired' } })
      shell.files.set(id, url)
      return { bytes: 7 }
    },
    cancelDownload: async ({ id }: { id: string }) => shell.waiting.get(id)?.({ code: 'cancelled' }),
    removeDownload: async ({ id }: { id: string }) => void shell.files.delete(id),
  }),
}))

let requested: string[]
let answers: Record<string, () => Response | Promise<Response>>

/** The downloads as a page finds them that has just opened. */
async function openPage() {
  vi.resetModules()
  const downloads = await import('./musicDownloads')
  await downloads.initMusicDownloads()
  const { getState } = downloads.useMusicDownloads
  const state = () => ({
    saved: [...getState().saved.keys()].sort(),
    active: [...getState().active.keys()],
    failed: [...getState().failed],
  })
  return { ...downloads, state }
}

beforeEach(() => {
  shell.isThere = false
  requested = []
  answers = {}
  // The test page's own blobs cannot be stored.
  vi.stubGlobal('Blob', StorableBlob)
  vi.stubGlobal('fetch', async (address: string, { signal }: RequestInit) => {
    requested.push(address)
    return Promise.race([
      answers[address]?.() ?? new Response('music'),
      new Promise<never>((_, reject) => signal?.addEventListener('abort', () => reject(signal.reason))),
    ])
  })
})
afterEach(async () => {
  vi.useRealTimers()
  const { removeAllSavedTracks } = await openPage()
  await removeAllSavedTracks()
  vi.unstubAllGlobals()
})

const listWith = (...tracks: object[]) => Response.json({ tracks, expires_at: '2030-01-01T00:00:00Z' })
const [a, b, c] = ['a', 'b', 'c'].map(id => makeTrack(id, { url: `/${id}`, favorite: true }))

test('tracks are fetched one after another and are there in the next page, without the marks of a student', async () => {
  const first = await openPage()
  let arrive = (_: Response) => {}
  answers['/a'] = () => new Promise(resolve => (arrive = resolve))
  const downloads = first.downloadTracks([a!, b!, c!, a!])
  await vi.waitFor(() => expect(requested).toEqual(['/a']))
  first.cancelTrackDownload('b')
  arrive(new Response('music'))
  await downloads
  expect(requested).toEqual(['/a', '/c'])
  expect(first.state()).toEqual({ saved: ['a', 'c'], active: [], failed: [] })

  const next = await openPage()
  await next.syncSavedTrackInfo([{ ...a!, title: 'new', url: '/later' }])
  const { saved } = (await openPage()).useMusicDownloads.getState()
  expect(saved.get('a')).toMatchObject({ bytes: 5, track: { title: 'new', url: '/later', favorite: false } })
})

test('an ended link is replaced once, and a download that stalls has failed', async () => {
  const { downloadTrack, state } = await openPage()
  const refuse = () => new Response(null, { status: 403 })
  answers = { '/a': refuse, '/b': refuse, '/fresh-b': refuse }
  answers['/api/v1/study/tracks'] = () => listWith({ ...a, url: '/fresh-a' }, { ...b, url: '/fresh-b' })
  await Promise.all([downloadTrack(a!), downloadTrack(b!)])
  expect(state()).toEqual({ saved: ['a'], active: [], failed: ['b'] })

  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] })
  answers['/c'] = () => new Promise(() => {})
  const stalled = downloadTrack(c!)
  await vi.waitFor(() => expect(requested.at(-1)).toBe('/c'))
  await vi.advanceTimersByTimeAsync(30_000)
  await stalled
  expect(state()).toEqual({ saved: ['a'], active: [], failed: ['b', 'c'] })
})

test("Android's player keeps the files", async () => {
  shell.isThere = true
  shell.expired.add('/a')
  answers['/api/v1/study/tracks'] = () => listWith({ ...a, url: '/fresh' })
  const { downloadTrack, cancelTrackDownload, state } = await openPage()
  const cancelled = downloadTrack({ ...c!, url: 'slow' })
  await Promise.all([downloadTrack(a!), downloadTrack(b!)])
  cancelTrackDownload('c')
  await cancelled
  expect(state()).toEqual({ saved: ['a', 'b'], active: [], failed: [] })
  expect(shell.files.get('a')).toBe('/fresh')

  // The system has cleared the storage in the meantime.
  shell.files.delete('a')
  expect((await openPage()).state().saved).toEqual(['b'])
})

test('sizes and shares', () => {
  expect([0, 1_048_576, 5_452_595, 15_728_640].map(formatMegabytes)).toEqual([
    '',
    '۱ مگابایت',
    '۵٫۲ مگابایت',
    '۱۵ مگابایت',
  ])
  expect(downloadFraction({ received: 5, total: 20 })).toBe(0.25)
  expect(downloadFraction({ received: 5, total: null })).toBe(0)
})
