/*
 * Runs the web player against a fake audio element whose events the tests send by hand, so that
 * loading, failing, stalling and overlapping can be played through without sound. `FakeAudio.last`
 * is the element made last, which stops being the current track's once the player opens another,
 * so tests that need the first one keep it in a variable. `state` holds what the player published
 * last, and an element's `loaded` lists the sources it was given.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { wait } from '@/core/time/wait'
import type { FocusPlayerState } from './playerState'
import { playOrder } from './playOrder'
import { createWebPlayer, setLocalTrackResolver } from './webPlayer'

/** Behaves as a browser's element in what the player relies on: one whose source has failed refuses to play. */
class FakeAudio extends EventTarget {
  static last: FakeAudio
  paused = true
  ended = false
  error: { code: number } | null = null
  currentTime = 0
  duration = 180
  volume = 1
  preload = ''
  HAVE_NOTHING = 0
  HAVE_FUTURE_DATA = 3
  readyState = 4
  loaded: string[] = []
  #src: string | null = null
  constructor() {
    super()
    FakeAudio.last = this
  }
  get src() {
    return this.#src ?? ''
  }
  /**
   * A new source clears the failure, which is what lets the player recover by loading the track
   * again.
   */
  set src(address: string) {
    this.#src = address
    this.loaded.push(address)
    this.error = null
    this.paused = true
  }
  /**
   * The player ignores an error from an element without this attribute, so the one that `load`
   * sends after a stop must find it gone.
   */
  hasAttribute = () => this.#src !== null
  removeAttribute = () => {
    this.#src = null
  }
  // Some browsers report the missing source.
  load = () => this.dispatchEvent(new Event('error'))
  async play() {
    if (this.error) throw new DOMException('', 'NotSupportedError')
    this.paused = false
    this.dispatchEvent(new Event('playing'))
  }
  pause = () => {
    this.paused = true
  }
  /**
   * Needs fake timers. Advancing them by nothing lets the promises behind `timeupdate` settle,
   * such as the lookup of the next track or its start.
   */
  async playTo(seconds: number) {
    this.currentTime = seconds
    this.dispatchEvent(new Event('timeupdate'))
    await vi.advanceTimersByTimeAsync(0)
  }
  canPlayType = (type: string) => (type === 'audio/mpeg' ? 'maybe' : '')
  /**
   * Code 4 is what browsers give for a source that they can't use, and 3 is a decoding error,
   * which the player never takes for an ended link.
   */
  breakDown(code = 4) {
    this.error = { code }
    this.dispatchEvent(new Event('error'))
  }
}

const queue = ['a', 'b', 'c'].map(id => ({ id, url: `link:${id}`, title: id, artist: '', coverUrl: null }))

let state: FocusPlayerState
function openPlayer() {
  const player = createWebPlayer()
  player.subscribe(next => {
    state = next
  })
  return player
}

beforeEach(() => {
  vi.stubGlobal('Audio', FakeAudio)
  vi.stubGlobal('MediaError', { MEDIA_ERR_DECODE: 3 })
  // The resolver belongs to the module and not to a player, so one test's would otherwise reach
  // the next.
  setLocalTrackResolver(async () => null)
})
afterEach(() => {
  vi.useRealTimers()
  vi.unstubAllGlobals()
  vi.restoreAllMocks()
})

test.each([
  ['expired', {}],
  ['network', { online: false }],
  ['playback', { local: 'blob:a' }],
  ['playback', { code: 3 }],
])('a track that fails reports "%s" with %o, and plays again when it is asked to', async (error, cause) => {
  const { online = true, local = null, code = 4 } = cause as { online?: boolean; local?: string; code?: number }
  vi.spyOn(navigator, 'onLine', 'get').mockReturnValue(online)
  setLocalTrackResolver(async () => local)
  const player = openPlayer()
  await player.setQueue(queue, 0, true)
  FakeAudio.last.breakDown(code)
  expect(state).toMatchObject({ error, playing: false, trackId: 'a' })
  // With an error set, `play` loads the track again, as the failed element would refuse to start.
  await player.play()
  expect(state).toMatchObject({ error: null, playing: true, trackId: 'a' })
})

// The first failure reads as "expired" and only leaves a doubt. The second becomes "playback" only
// if the link answers well with a sound that `canPlayType` denies, so neither the 403 nor the MP3
// does.
test.each([
  [200, 'audio/ogg', 'playback'],
  [200, 'audio/mpeg', 'expired'],
  [403, 'audio/ogg', 'expired'],
])('a track that fails twice, and whose link answers %i with %s, is reported as "%s"', async (status, type, error) => {
  vi.stubGlobal('fetch', async () => new Response('', { status, headers: { 'Content-Type': type } }))
  await openPlayer().setQueue(queue, 0, true)
  // Kept here because the check of the link's kind makes an `Audio` of its own, which then is
  // `last`.
  const audio = FakeAudio.last
  for (const expected of ['expired', error]) {
    audio.breakDown()
    await wait(0)
    expect(state.error).toBe(expected)
  }
})

test('a stop is no failure, and a load that was still waiting gives up', async () => {
  const player = openPlayer()
  await player.setQueue(queue, 0, true)
  await player.stop()
  expect(state).toMatchObject({ error: null, playing: false, trackId: null })

  const revoke = vi.spyOn(URL, 'revokeObjectURL')
  setLocalTrackResolver(async id => `blob:${id}`)
  // Not awaited, so that the stop comes during the lookup. It raises the generation, by which the
  // load sees that it was overtaken and revokes the URL instead of using it.
  const late = player.setQueue(queue, 1, true)
  await player.stop()
  await late
  expect(FakeAudio.last.loaded).toEqual(['link:a'])
  expect(revoke).toHaveBeenCalledWith('blob:b')
})

test('a pause also counts while the next track is looked up on the device', async () => {
  const player = openPlayer()
  await player.setQueue(queue, 0, true)
  // The pause comes during the lookup here too, but it doesn't overtake the load: "b" is still
  // loaded, only not started. That is why the later `play` needs no second request.
  const next = player.next()
  await player.pause()
  await next
  expect(state).toMatchObject({ trackId: 'b', playing: false, buffering: false })
  await player.play()
  expect([state.playing, FakeAudio.last.loaded]).toEqual([true, ['link:a', 'link:b']])
})

test('a track of which nothing has come is asked for anew when the student pauses and plays', async () => {
  const player = openPlayer()
  await player.setQueue(queue, 0, true)
  // With 4 there is data and `play` resumes the element. With 0 nothing has come, so it sets the
  // source again, which makes the second entry.
  for (const readyState of [4, 0]) {
    FakeAudio.last.readyState = readyState
    await player.pause()
    await player.play()
  }
  expect(FakeAudio.last.loaded).toEqual(['link:a', 'link:a'])
})

test('a track is given up when nothing comes for fifteen seconds, but not while it comes slowly', async () => {
  vi.useFakeTimers()
  await openPlayer().setQueue(queue, 0, true)
  const audio = FakeAudio.last
  audio.dispatchEvent(new Event('waiting'))
  vi.advanceTimersByTime(14_000)
  // Data at 14 s starts the wait anew, so it runs out at 29 s: not yet after the next 14 s, but
  // one second later.
  audio.dispatchEvent(new Event('progress'))
  vi.advanceTimersByTime(14_000)
  expect(state).toMatchObject({ error: null, buffering: true })
  vi.advanceTimersByTime(1000)
  expect(state).toMatchObject({ error: 'expired', buffering: false, playing: false })
})

test('of two queues given at once, only the second is loaded', async () => {
  setLocalTrackResolver(async id => `blob:${id}`)
  const player = openPlayer()
  // Both calls wait for their lookup at the same time, and the first finds its generation outdated
  // when it goes on.
  await Promise.all([player.setQueue(queue, 0, true), player.setQueue(queue, 2, true)])
  expect(FakeAudio.last.loaded).toEqual(['blob:c'])
})

test('the queue goes round, and a track that is repeated stays', async () => {
  const player = openPlayer()
  await player.setQueue(queue, 2, true)
  FakeAudio.last.dispatchEvent(new Event('ended'))
  await vi.waitFor(() => expect(state.trackId).toBe('a'))
  await player.previous()
  expect(state.trackId).toBe('c')
  await player.setRepeatOne(true)
  FakeAudio.last.dispatchEvent(new Event('ended'))
  // The element lasts 180 s, so the 600 s asked for are cut to 180,000 ms.
  await player.seekTo(600_000)
  expect(state).toMatchObject({ trackId: 'c', playing: true, positionMs: 180_000 })
  await player.seekToIndex(1)
  expect(state.trackId).toBe('b')
})

test('the next track is fetched in time, and begins while the end of the one before it fades', async () => {
  vi.useFakeTimers()
  const player = openPlayer()
  await player.setQueue(queue, 0, true)
  const first = FakeAudio.last
  // At 160 s, 20 s are left: less than the 30 at which the next track is fetched, but more than
  // the 3 at which it begins. At 178 s it begins.
  await first.playTo(160)
  const second = FakeAudio.last
  expect([second.loaded, second.paused, state.trackId]).toEqual([['link:b'], true, 'a'])

  await first.playTo(178)
  expect(state).toMatchObject({ trackId: 'b', playing: true, error: null })
  vi.advanceTimersByTime(1000)
  // The fade takes the 2 s that were left. After one of them each track has half of the volume of
  // 0.8.
  expect([first.volume, second.volume]).toEqual([expect.closeTo(0.4), expect.closeTo(0.4)])
  // A pause ends the overlap at once: the old track is unloaded and the new one takes the full
  // volume.
  await player.pause()
  expect([first.paused, second.paused, second.volume]).toEqual([true, true, 0.8])
})

test.each([
  ['was cut', { error: { code: 4 } }, 5],
  ['is dead', { readyState: 0 }, 15],
])('the next track is asked for again when the line %s, but not at once', async (_, trouble, patienceSeconds) => {
  vi.useFakeTimers()
  await openPlayer().setQueue(queue, 0, true)
  const first = FakeAudio.last
  await first.playTo(151)
  const second = Object.assign(FakeAudio.last, trouble)
  // Half a second before the patience ends nothing is asked for again, and half a second after it
  // the next `timeupdate` does so.
  vi.advanceTimersByTime(1000 * patienceSeconds - 500)
  await first.playTo(155)
  expect(second.loaded).toEqual(['link:b'])
  vi.advanceTimersByTime(1000)
  await first.playTo(170)
  // The element that was given up is used again, so both requests stand in its own list.
  expect(second.loaded).toEqual(['link:b', 'link:b'])
  second.readyState = 4
  await first.playTo(178)
  expect(state).toMatchObject({ trackId: 'b', playing: true, error: null })
})

test('where the browser refuses a second sound, a track plays to its end before the next one begins', async () => {
  vi.useFakeTimers()
  await openPlayer().setQueue(queue, 0, true)
  const first = FakeAudio.last
  await first.playTo(160)
  // This refusal turns overlapping off for good, so "b" is later loaded into the first element,
  // which the browser does let play.
  FakeAudio.last.play = () => Promise.reject(new DOMException('', 'NotAllowedError'))
  await first.playTo(178)
  expect(state).toMatchObject({ trackId: 'a', playing: true })
  first.dispatchEvent(new Event('ended'))
  await vi.advanceTimersByTimeAsync(0)
  expect(state).toMatchObject({ trackId: 'b', playing: true })
  expect(first.loaded).toEqual(['link:a', 'link:b'])
})

test('the music turns down for an alert, then takes the volume that is wanted by then', async () => {
  vi.useFakeTimers()
  const player = openPlayer()
  await player.setVolume(0.6)
  await player.setQueue(queue, 0, true)
  const audio = FakeAudio.last
  window.dispatchEvent(new Event('velmor:duck'))
  // An alert leaves a quarter of 0.6. The 0.4 set meanwhile is only remembered until the 3.5 s are
  // over.
  expect(audio.volume).toBeCloseTo(0.15)
  await player.setVolume(0.4)
  expect(audio.volume).toBeCloseTo(0.15)
  vi.advanceTimersByTime(3500)
  expect(audio.volume).toBe(0.4)
})

test('a shuffled order begins with the current track and holds each once', async () => {
  const order = playOrder(5, true, 3)
  expect(order[0]).toBe(3)
  expect(order.toSorted()).toEqual([0, 1, 2, 3, 4])

  const player = openPlayer()
  await player.setShuffle(true)
  await player.setQueue(queue, 1, true)
  // In the shuffled order "b" was at place 0, and in the plain one it is at place 1. Unless the
  // cursor moves along, the current track would turn into "a".
  await player.setShuffle(false)
  expect(state.trackId).toBe('b')
  await player.next()
  expect(state.trackId).toBe('c')
})
