import { expect, test } from 'vitest'
import { hourMs } from '@/core/time/durations'
import { makeTrack } from '../testTracks'
import type { LockedFocusTrack } from '../tracks/trackRecords'
import { buildTrackView, type MusicSort, type TrackFilter } from './trackView'

const now = Date.parse('2026-12-26T12:00:00Z')
const hoursAgo = (hours: number) => new Date(now - hours * hourMs).toISOString()

const { url, ...priced } = makeTrack('locked', { price_afarin: 80, mood: 'rain', is_new: true, listeners: 1 })
const locked: LockedFocusTrack[] = [{ ...priced, preview_url: null }]
const tracks = [
  makeTrack('heardLately', { is_new: true, played_at: hoursAgo(1), listeners: 9, likes: 1, added_at: hoursAgo(30) }),
  makeTrack('known', { played_at: hoursAgo(50), listeners: 9, likes: 3, favorite: true, mood: 'rain' }),
  makeTrack('quiet', { listeners: 2, added_at: hoursAgo(90) }),
  makeTrack('loud', { listeners: 4, price_afarin: 50 }),
]
const saved = new Map([['quiet', 1]])
const ids = (filter: TrackFilter, sort: MusicSort) =>
  buildTrackView({ tracks, locked, saved }, filter, sort, now).rows.map(track => track.id)

test.each<[MusicSort, string]>([
  ['for_you', 'locked loud quiet known heardLately'],
  ['popular', 'known heardLately loud quiet locked'],
  ['liked', 'known heardLately loud quiet locked'],
  ['newest', 'heardLately quiet known loud locked'],
])('the order %s', (sort, order) => {
  expect(ids('all', sort)).toEqual(order.split(' '))
})

test.each<[TrackFilter, string]>([
  ['favorites', 'known'],
  ['downloaded', 'quiet'],
  ['paid', 'loud locked'],
  ['new', 'heardLately locked'],
  ['rain', 'known locked'],
])('the filter %s', (filter, rows) => {
  expect(ids(filter, 'popular')).toEqual(rows.split(' '))
})

test('only what is playable is played', () => {
  const { queue } = buildTrackView({ tracks, locked, saved }, 'paid', 'popular', now)
  expect(queue.map(track => track.id)).toEqual(['loud'])
})
