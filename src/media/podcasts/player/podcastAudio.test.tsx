/*
 * Runs the real player on a `FakeAudio` in place of the browser's element, and checks its state,
 * the element and the playback store. `openPlayer` brings a player to the point where loading has
 * ended; the tests then press its controls and let the element report events. The clock stands
 * still unless a test moves it, so a wait such as the minute between two renewals doesn't end by
 * itself.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { minuteMs } from '@/core/time/durations'
import { takeSoundTurn } from '../../soundTurn'
import { podcastResumePosition, savePodcastPosition, usePodcastPlaybackStore } from '../data/playbackStore'
import { createPodcastAudio } from './podcastAudio'
import { FakeAudio } from './testAudio'

beforeEach(() => {
  // Only `Date` is faked: `settle` waits on a real `setTimeout`, which would not fire on a clock
  // that stands still.
  vi.useFakeTimers({ toFake: ['Date'] })
  vi.stubGlobal('Audio', FakeAudio)
  FakeAudio.broken = false
  usePodcastPlaybackStore.setState({ positions: {}, finished: {}, speed: 1.5 })
})
afterEach(() => {
  vi.useRealTimers()
  vi.unstubAllGlobals()
})

/**
 * A timer runs after the microtasks that are waiting, so by then the fake element has loaded and a
 * renewal has been answered.
 */
const settle = () => new Promise(resolve => setTimeout(resolve))

async function openPlayer(id = 'a', renewLink = vi.fn(async (): Promise<string | null> => 'link:2')) {
  const player = createPodcastAudio({ id, seconds: 90, title: '', artist: '', renewLink, onFirstPlay: () => {} })
  // There is no element yet, so `setLink` just stores the link and `open` loads it.
  player.setLink('link:1')
  const close = player.open()
  await settle()
  return { player, close, renewLink, element: FakeAudio.last, state: player.state.getState }
}

test('a renewed link never cuts the sound, and a later start takes it and goes on from there', async () => {
  savePodcastPosition('a', 40, 90)
  const { player, element, state } = await openPlayer()
  expect(state()).toMatchObject({ position: 40, duration: 90 })
  expect(element).toMatchObject({ currentTime: 40, playbackRate: 1.5 })
  player.play()
  element.hearTo(50)
  player.setLink('link:2')
  expect(element).toMatchObject({ loaded: ['link:1'], paused: false })

  player.pause()
  expect(podcastResumePosition('a')).toBe(50)
  player.play()
  expect(element.loaded).toEqual(['link:1'])
  player.pause()
  // 20 minutes is past the 10 for which a loaded link is trusted, so this start takes link:2. The
  // fresh source begins at 0 and is moved to 50 once its metadata has come.
  vi.setSystemTime(Date.now() + 20 * minuteMs)
  player.play()
  await settle()
  expect(element).toMatchObject({ loaded: ['link:1', 'link:2'], currentTime: 50, paused: false })
})

test('a link that ends while the podcast plays is renewed, and it plays on', async () => {
  const { player, element, renewLink, state } = await openPlayer()
  player.play()
  element.hearTo(30)
  element.breakDown()
  await settle()
  expect(renewLink).toHaveBeenCalledOnce()
  expect(element).toMatchObject({ currentTime: 30, paused: false })
  expect(state()).toMatchObject({ playing: true, isLost: false })
})

test('a missing file is asked for once a minute at most, also when the student keeps pressing play', async () => {
  FakeAudio.broken = true
  let count = 1
  const { player, element, renewLink, state } = await openPlayer(
    'a',
    vi.fn(async () => `link:${++count}`),
  )
  // Opening loads link:1, which fails and is renewed to link:2; that fails within the same minute,
  // so the player gives up after two loads and one request.
  expect(renewLink).toHaveBeenCalledOnce()
  expect(element.loaded).toHaveLength(2)
  expect(state()).toMatchObject({ isLost: true, busy: false })
  for (const _ of ['once', 'twice']) {
    player.play()
    await settle()
    expect(state()).toMatchObject({ isLost: true, busy: false, playing: false })
  }
  expect(renewLink).toHaveBeenCalledOnce()

  FakeAudio.broken = false
  player.play()
  await settle()
  expect(state()).toMatchObject({ isLost: false, playing: true })
})

test('a podcast that was heard to the end counts as heard, also after its card has gone', async () => {
  const { player, element, close, state } = await openPlayer()
  player.play()
  element.hearTo(60)
  // The element has `ended` set before it pauses, so neither that pause nor `close` saves 90 as a
  // place to resume.
  element.hearToTheEnd()
  expect(state()).toMatchObject({ position: 0, playing: false })
  close()
  expect(usePodcastPlaybackStore.getState()).toMatchObject({ positions: {}, finished: { a: true } })
})

test('only one player sounds: a second podcast pauses the first, and music pauses that', async () => {
  const first = await openPlayer('a')
  const second = await openPlayer('b')
  first.player.play()
  first.element.hearTo(20)
  second.player.play()
  expect([first.element.paused, second.element.paused]).toEqual([true, false])
  expect(podcastResumePosition('a')).toBe(20)
  takeSoundTurn({ pause: () => {} })
  expect(second.state().playing).toBe(false)
})

test('a card goes on where the student stopped in another player or window', async () => {
  const card = await openPlayer()
  const sheet = await openPlayer()
  sheet.player.play()
  sheet.element.hearTo(40)
  sheet.player.pause()
  expect(card.state().position).toBe(40)
  card.player.play()
  expect(card.element).toMatchObject({ currentTime: 40, paused: false })
  // A player whose element is playing ignores positions from elsewhere, so the card has to pause
  // before the 62 can reach it.
  card.player.pause()

  const key = 'velmor.podcasts.playback.v1'
  const newValue = JSON.stringify({ state: { positions: { a: { t: 62, d: 90 } }, finished: {}, speed: 2 }, version: 0 })
  localStorage.setItem(key, newValue)
  // A browser sends `storage` to the other windows and not to the one that wrote, so the test
  // sends it itself.
  window.dispatchEvent(new StorageEvent('storage', { key, newValue }))
  expect(card.state().position).toBe(62)
  savePodcastPosition('b', 10, 60)
  expect(podcastResumePosition('a')).toBe(62)
})

test('a move is kept at once, also while the podcast is paused, and one back to the beginning too', async () => {
  savePodcastPosition('a', 40, 90)
  const { player } = await openPlayer()
  player.seek(62)
  expect(podcastResumePosition('a')).toBe(62)
  player.seek(0)
  expect(podcastResumePosition('a')).toBe(0)
})

test('a move stays within the sound, and one that comes before the sound is kept', async () => {
  const { player, element, state } = await openPlayer()
  player.seek(4)
  // 4 - 10 = -6, held at 0; below, 500 is held at the duration of 90, and NaN changes nothing.
  player.skip(-10)
  expect(element.currentTime).toBe(0)
  player.seek(500)
  expect(element.currentTime).toBe(90)
  player.seek(Number.NaN)
  expect(state().position).toBe(90)
})
