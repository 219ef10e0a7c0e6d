import { beforeEach, expect, test, vi } from 'vitest'
import { minuteMs } from '@/core/time/durations'
import { planBackdrop } from './backdropSource'
import { listBackdrops, pruneVideos } from './backdropVideos'
import type { SavedVideo } from './savedVideos'
import { makeVideo } from './testVideos'
import { chooseFocusVideo, useFocusVideoChoice } from './videoChoice'
import { useVideoDownloads } from './videoDownloads'

const savedAs = (...ids: string[]) =>
  new Map(
    ids.map((id, index): [string, SavedVideo] => [id, { id, video: makeVideo(id), bytes: 1, savedAt: 9 - index }]),
  )

const catalogue = [
  makeVideo('dear', { url: null, price_afarin: 90, preview_url: '/dear-preview.webm' }),
  makeVideo('lake'),
  makeVideo('cheap', { url: null, price_afarin: 20 }),
  makeVideo('hills'),
]

test.each([
  ['online', catalogue, true, 'lake hills cheap dear'],
  ['online before the catalogue has come', undefined, true, 'gone lake hills'],
  ['offline with a known catalogue', catalogue, false, 'lake hills'],
  ['offline with the copies alone', undefined, false, 'gone lake hills'],
])('%s the backdrops are listed in order', (_, known, online, ids) => {
  const listed = listBackdrops(known, savedAs('hills', 'lake', 'gone'), online)
  expect(listed.map(({ id }) => id).join(' ')).toBe(ids)
})

const trialOf = (id: string) => ({ id, until: 1000 })

test.each<[string, Partial<Parameters<typeof planBackdrop>[0]> & { now?: number }, string | null]>([
  ['the aurora', {}, null],
  ['the chosen video', { videoId: 'lake' }, '/lake.webm'],
  ['the aurora for a video that was never unlocked', { videoId: 'dear' }, null],
  ['the copy of the chosen video, also online', { videoId: 'hills' }, 'copy of hills'],
  ['the copy without a network', { videoId: 'hills', online: false }, 'copy of hills'],
  ['the copy before the catalogue has come', { videoId: 'hills', catalogue: undefined }, 'copy of hills'],
  ['the aurora without a network or a copy', { videoId: 'lake', online: false }, null],
  ['a trial before the chosen video', { videoId: 'lake', trial: trialOf('dear') }, '/dear-preview.webm'],
  ['the chosen video when the trial has ended', { videoId: 'lake', trial: trialOf('dear'), now: 1000 }, '/lake.webm'],
  ['the chosen video when a trial has nothing to show', { videoId: 'lake', trial: trialOf('cheap') }, '/lake.webm'],
])('behind the clock plays %s', (_, { now = 999, ...situation }, played) => {
  const plan = planBackdrop(
    { trial: null, videoId: null, catalogue, saved: savedAs('hills'), online: true, failed: null, ...situation },
    now,
  )
  expect(plan && (plan.src ?? `copy of ${plan.video.id}`)).toBe(played)
})

test('a refetched link of the same file is no new video, unless the first has failed', () => {
  const linkAt = (minute: number) => {
    const date = new Date(Date.now() + minuteMs * minute).toISOString().replace(/[-:]|\.\d+/g, '')
    return `https://files.example/lake.webm?X-Amz-Date=${date}&X-Amz-Expires=3600&X-Amz-Signature=${minute}`
  }
  const playedWith = (url: string, failed: string | null = null) =>
    planBackdrop({
      ...{ trial: null, videoId: 'lake', saved: new Map(), online: true, failed },
      catalogue: [makeVideo('lake', { url })],
    })?.src
  const [first, second] = [linkAt(0), linkAt(5)]
  expect([first, second].map(url => playedWith(url))).toEqual([first, first])
  expect(playedWith(second, first)).toBe(second)
})

beforeEach(() => {
  useVideoDownloads.setState({ saved: savedAs('lake', 'dear') })
  chooseFocusVideo('dear')
})

test('what the student has no right to is removed, unless the catalogue came empty', async () => {
  pruneVideos([])
  expect([...useVideoDownloads.getState().saved.keys()]).toEqual(['lake', 'dear'])
  expect(useFocusVideoChoice.getState().videoId).toBe('dear')
  pruneVideos(catalogue)
  expect([...useVideoDownloads.getState().saved.keys()]).toEqual(['lake'])
  expect(useFocusVideoChoice.getState().videoId).toBeNull()
})

test.each([
  [null, { videoId: null, asked: false }],
  ['{"videoId":"lake"}', { videoId: 'lake', asked: true }],
  ['{"videoId":7,"asked":true}', { videoId: null, asked: true }],
  ['broken', { videoId: null, asked: false }],
])('a stored choice of %s is read', async (stored, choice) => {
  localStorage.clear()
  if (stored) localStorage.setItem('velmor.focus-video:v1', stored)
  vi.resetModules()
  const fresh = await import('./videoChoice')
  expect(fresh.useFocusVideoChoice.getState()).toEqual(choice)
})
