import { expect, test } from 'vitest'
import { makingSecondsLeft, shownMakingProgress } from './makingProgress'
import { officialListSchema, officialPriceOf } from './officialRecords'
import {
  markPodcastFinished,
  podcastResumePosition,
  savePodcastPosition,
  stepPodcastSpeed,
  usePodcastPlaybackStore,
} from './playbackStore'
import { podcastSchema, readCreateResult } from './podcastRecords'
import { formatOfficialDuration, formatOfficialSize, formatPodcastClock, formatPodcastLength } from './podcastTexts'

const start = Date.parse('2026-12-27T08:00:00Z')
const making = (status: 'queued' | 'writing' | 'voicing' | 'ready' | 'failed', progress = 0, target_seconds = 30) => ({
  status,
  progress,
  target_seconds,
  created_at: new Date(start).toISOString(),
})

test.each([
  ['the clock moves the bar between the answers', making('queued'), 20, 0.633, 10],
  ['the bar never falls below what the server reported', making('voicing', 1.4), 5, 0.95, 25],
  ['the bar waits short of the end', making('queued'), 40, 0.95, null],
  ['a phone whose clock is behind begins at the beginning', making('writing'), -600, 0.06, 30],
  ['a longer podcast takes longer', making('queued', 0, 180), 30, 0.475, 30],
  ['a ready one is full', making('ready'), 3, 1, 0],
])('%s', (_, podcast, seconds, share, left) => {
  const now = start + 1000 * seconds
  expect(shownMakingProgress(podcast, now)).toBeCloseTo(share, 3)
  expect(makingSecondsLeft(podcast, now)).toBe(left)
})

test('a record is read with care', () => {
  const record = { id: 'a', book_id: 1, topic: 'گوارش', status: 'queued', created_at: '2026-12-27T08:00:00Z' }
  expect(podcastSchema.parse({ ...record, style: 'opera' })).toMatchObject({ style: 'explain', progress: 0, lines: [] })
  expect(podcastSchema.safeParse({ ...record, status: 'lost' }).success).toBe(false)
  expect(readCreateResult({ status: 'velmor_out' })).toEqual({ status: 'velmor_out', needed: 0, wallet: {} })
  // This must not be told as "too little velmor": the student may have paid.
  expect(() => readCreateResult({ status: 'created', podcast: null })).toThrow()
})

test('a broken entry costs only itself, and a price below nothing is none', () => {
  const entries = [{ title: 'بی‌نام' }, { id: 'a', price_velmor: -5 }, { id: 'b', price_velmor: 9, owned: true }]
  const { podcasts } = officialListSchema.parse({ podcasts: entries })
  expect(podcasts.map(officialPriceOf)).toEqual([{ kind: 'free' }, { kind: 'owned' }])
})

test('lengths and sizes are short and in Persian', () => {
  expect([65_000, 59_600, -5].map(formatPodcastClock)).toEqual(['۱:۰۵', '۱:۰۰', '۰:۰۰'])
  expect([60, 90, 120].map(formatPodcastLength)).toEqual(['۱ دقیقه', '۹۰ ثانیه', '۲ دقیقه'])
  expect([0, 45, 85].map(formatOfficialDuration)).toEqual(['', '۴۵ ثانیه', '۱ دقیقه'])
  expect([0, 300, 1_048_576, 1_572_864].map(formatOfficialSize)).toEqual(['', '۱ کیلوبایت', '۱ مگابایت', '۱٫۵ مگابایت'])
})

test('a podcast goes on where it was stopped, unless that was at one of its ends', () => {
  for (const [t, from] of [
    [1.9, 0],
    [30.04, 30],
    [57.5, 0],
  ] as const) {
    savePodcastPosition('a', t, 60)
    expect(podcastResumePosition('a')).toBe(from)
  }
  savePodcastPosition('a', 30, Number.NaN)
  markPodcastFinished('a')
  expect(usePodcastPlaybackStore.getState()).toMatchObject({ positions: {}, finished: { a: true } })
})

test('the playback memory drops the podcast that was first heard, and the speeds go round', () => {
  for (let index = 0; index <= 100; index++) {
    savePodcastPosition(`p${index}`, 10, 60)
    savePodcastPosition('p0', 20, 60)
    if (index === 99) expect(podcastResumePosition('p0')).toBe(20)
  }
  expect(podcastResumePosition('p1')).toBe(0)
  expect(Object.keys(usePodcastPlaybackStore.getState().positions)).toHaveLength(100)
  const speeds = Array.from({ length: 6 }, () => {
    stepPodcastSpeed()
    return usePodcastPlaybackStore.getState().speed
  })
  expect(speeds).toEqual([1.25, 1.5, 2, 0.75, 1, 1.25])
})
