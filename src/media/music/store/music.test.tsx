import { QueryClient } from '@tanstack/react-query'
import { afterEach, beforeEach, describe, expect, onTestFinished, test, vi } from 'vitest'
import { minuteMs } from '@/core/time/durations'
import type { useStudyStore } from '@/study/data/store/studyStore'
import type { FocusPlayer, FocusPlayerState } from '../player/playerState'
import { makeTrack } from '../testTracks'
import { focusTracksKey } from '../tracks/tracksKey'
import { createPlayCounter } from './playCounter'

const player = vi.hoisted(() => {
  const calls: string[] = []
  const report = { now: (_: Partial<FocusPlayerState>) => {} }
  return { calls, report }
})

vi.mock('../player/focusPlayer', () => {
  const note = (name: string) => async (value?: unknown) => {
    player.calls.push(value === undefined ? name : `${name} ${value}`)
  }
  const fake: FocusPlayer = {
    setQueue: async (tracks, start, play) => {
      player.calls.push(`queue ${tracks.map(track => track.url)} from ${start}${play ? '' : ', silent'}`)
    },
    play: note('play'),
    pause: note('pause'),
    stop: note('stop'),
    next: note('next'),
    previous: note('previous'),
    seekToIndex: note('index'),
    seekTo: note('seek'),
    setVolume: note('volume'),
    setShuffle: note('shuffle'),
    setRepeatOne: note('repeat'),
    subscribe: listener => {
      player.report.now = state => listener({ ...idle, ...state })
      return () => {}
    },
  }
  return { getFocusPlayer: () => fake }
})

const idle: FocusPlayerState = {
  playing: false,
  buffering: false,
  index: -1,
  trackId: null,
  volume: 1,
  shuffle: false,
  error: null,
  positionMs: 0,
  durationMs: 0,
  at: 0,
}

const settingsKey = 'velmor.focus-music:v1'
const tracks = [makeTrack('a'), makeTrack('b', { mood: 'rain' }), makeTrack('c', { mood: 'rain', favorite: true })]
const sentList = (link: string) => ({
  tracks: tracks.map(track => ({ ...track, url: `${link}:${track.id}` })),
  expires_at: '2026-12-26T12:00:00Z',
})

const leaves: (() => void)[] = []

/** The store as a page finds it that has just opened. */
async function openPage(settings?: unknown) {
  vi.resetModules()
  if (settings !== undefined) localStorage.setItem(settingsKey, JSON.stringify(settings))
  const store = await import('./musicStore')
  const { followFocusRound: follow } = await import('./followFocusRound')
  const followFocusRound = (client: QueryClient) => {
    const leave = follow(client)
    leaves.push(leave)
    return leave
  }
  const study = (await import('@/study/data/store/studyStore')).useStudyStore as typeof useStudyStore
  const setTimer = (status: 'running' | 'paused', phase: 'focus' | 'short' = 'focus') =>
    study.setState({ timer: { ...study.getState().timer, status, phase } })
  return { ...store, followFocusRound, setTimer }
}

beforeEach(() => {
  localStorage.clear()
  vi.stubGlobal('fetch', async () => Response.json(sentList('fresh')))
})
afterEach(() => {
  for (const leave of leaves.splice(0)) leave()
  player.calls.length = 0
  vi.useRealTimers()
  vi.unstubAllGlobals()
})

test('a play is counted after thirty seconds of playing, once for as long as the track stays', () => {
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout', 'performance'] })
  const counted: string[] = []
  const note = createPlayCounter(id => counted.push(id))
  const pass = (seconds: number) => vi.advanceTimersByTime(seconds * 1000)

  note('a', true)
  pass(20)
  note('a', false)
  pass(60)
  note('a', true)
  pass(9)
  expect(counted).toEqual([])
  pass(1)
  expect(counted).toEqual(['a'])
  pass(200)
  note('b', true)
  pass(25)
  note('a', true)
  pass(29)
  expect(counted).toEqual(['a'])
  pass(1)
  expect(counted).toEqual(['a', 'a'])
})

test.each([
  [{ volume: 0.3 }, { volume: 0.3, shuffle: true, onlyWhileFocusing: false, mood: 'all', repeatOne: false }],
  [
    { volume: 70, shuffle: 'yes', mood: 'jazz', repeatOne: true },
    { volume: 0.7, shuffle: true, mood: 'all', repeatOne: true },
  ],
  ['broken', { volume: 0.7, mood: 'all' }],
])('the stored settings %o are read with care', async (stored, settings) => {
  const { ensureFocusMusic, useFocusMusic } = await openPage(stored)
  ensureFocusMusic()
  expect(useFocusMusic.getState()).toMatchObject(settings)
  expect(player.calls).toContain(`volume ${settings.volume}`)
})

test('sound comes back as loud as it was', async () => {
  const { setMusicVolume, toggleMusicMute, useFocusMusic } = await openPage()
  setMusicVolume(0.5)
  toggleMusicMute()
  expect(useFocusMusic.getState().volume).toBe(0)
  toggleMusicMute()
  expect(useFocusMusic.getState().volume).toBe(0.5)
  expect(JSON.parse(localStorage.getItem(settingsKey)!)).toMatchObject({ volume: 0.5, shuffle: true })
})

test('music follows the focus rounds with the tracks of the chosen mood', async () => {
  const { followFocusRound, setTimer } = await openPage({ onlyWhileFocusing: true, mood: 'rain' })
  const client = new QueryClient()
  const leave = followFocusRound(client)
  player.calls.length = 0
  setTimer('running')
  await vi.waitFor(() => expect(player.calls).toContain('queue fresh:c,fresh:b from 0'))

  player.report.now({ playing: true, trackId: 'c' })
  setTimer('running', 'short')
  expect(player.calls.at(-1)).toBe('pause')
  player.report.now({ trackId: 'c' })
  setTimer('running')
  await vi.waitFor(() => expect(player.calls.at(-1)).toBe('play'))

  // The student pauses by hand and opens a page of its own, so that the root screen closes and comes back.
  player.report.now({ trackId: 'c' })
  leave()
  followFocusRound(client)
  await new Promise(resolve => setTimeout(resolve, 20))
  expect(player.calls.filter(call => call === 'play')).toHaveLength(1)
})

test('a focus round cuts off no podcast, but music that the student starts does', async () => {
  const { ensureFocusMusic, resumeMusicForFocus, startMusicQueue } = await openPage({ onlyWhileFocusing: true })
  const { takeSoundTurn } = await import('../../soundTurn')
  const podcast = { pause: vi.fn() }
  ensureFocusMusic()
  takeSoundTurn(podcast)
  player.calls.length = 0
  resumeMusicForFocus(tracks)
  expect(player.calls).toEqual([])
  startMusicQueue(tracks)
  expect(podcast.pause).toHaveBeenCalledOnce()
})

test('of two windows only one plays the music of a round', async () => {
  let isTaken = false
  const request = async (_: string, __: LockOptions, task: (lock: object | null) => unknown) => {
    if (isTaken) return task(null)
    isTaken = true
    await task({})
    isTaken = false
  }
  Object.defineProperty(navigator, 'locks', { value: { request }, configurable: true })
  onTestFinished(() => void Reflect.deleteProperty(navigator, 'locks'))
  const windows = [await openPage({ onlyWhileFocusing: true }), await openPage()]
  for (const { followFocusRound } of windows) followFocusRound(new QueryClient())
  for (const { setTimer } of windows) setTimer('running')
  const queues = () => player.calls.filter(call => call.startsWith('queue'))
  await vi.waitFor(() => expect(queues()).toHaveLength(1))
  await new Promise(resolve => setTimeout(resolve, 50))
  expect(queues()).toHaveLength(1)
  // Nothing has played, so the turn is free again.
  for (const { setTimer } of windows) setTimer('paused')
  await vi.waitFor(() => expect(isTaken).toBe(false))
})

test('a round that ends while the list is on its way starts no music', async () => {
  const { followFocusRound, setTimer } = await openPage({ onlyWhileFocusing: true })
  let answer = (_: Response) => {}
  vi.stubGlobal('fetch', () => new Promise<Response>(resolve => (answer = resolve)))
  const client = new QueryClient()
  followFocusRound(client)
  setTimer('running')
  await vi.waitFor(() => expect(client.isFetching()).toBe(1))
  setTimer('paused')
  answer(Response.json(sentList('late')))
  await vi.waitFor(() => expect(client.getQueryData(focusTracksKey)).toBeDefined())
  expect(player.calls.filter(call => call.startsWith('queue'))).toEqual([])
})

test('links that have ended are renewed once a minute at most, and then whenever the student presses play', async () => {
  const { followFocusRound, startMusicQueue, toggleMusic } = await openPage()
  followFocusRound(new QueryClient())
  startMusicQueue(tracks, 'b')
  const renewals = () => player.calls.filter(call => call === 'queue fresh:a,fresh:b,fresh:c from 1').length

  player.report.now({ error: 'expired', trackId: 'b' })
  await vi.waitFor(() => expect(renewals()).toBe(1))
  player.report.now({ playing: true, trackId: 'b' })
  player.report.now({ error: 'expired', trackId: 'b' })
  await new Promise(resolve => setTimeout(resolve, 20))
  expect(renewals()).toBe(1)
  toggleMusic(tracks)
  await vi.waitFor(() => expect(renewals()).toBe(2))
})

test.each([
  ['plays on', 1, ''],
  ['stays silent', 120, ', silent'],
])('music whose fresh links come after a while %s (%i minutes)', async (_, minutes, silent) => {
  const { followFocusRound, startMusicQueue } = await openPage()
  let answer = (_: Response) => {}
  vi.stubGlobal('fetch', () => new Promise<Response>(resolve => (answer = resolve)))
  followFocusRound(new QueryClient())
  startMusicQueue(tracks, 'b')
  vi.useFakeTimers({ toFake: ['Date'] })
  player.report.now({ error: 'expired', trackId: 'b' })
  vi.setSystemTime(Date.now() + minutes * minuteMs)
  answer(Response.json(sentList('late')))
  await vi.waitFor(() => expect(player.calls.at(-1)).toBe(`queue late:a,late:b,late:c from 1${silent}`))
})

describe('the music of a round whose line is gone', () => {
  const fresh = 'queue fresh:c,fresh:a,fresh:b from 2'
  const goOffline = (isOffline: boolean) => vi.spyOn(navigator, 'onLine', 'get').mockReturnValue(!isOffline)
  async function returnOnline() {
    goOffline(false)
    window.dispatchEvent(new Event('online'))
    await new Promise(resolve => setTimeout(resolve, 50))
  }
  afterEach(() => void vi.restoreAllMocks())

  /** A round whose music plays its last track. */
  async function playRound() {
    const page = await openPage({ onlyWhileFocusing: true })
    const { useMusicDownloads } = await import('../downloads/musicDownloads')
    const { takeSoundTurn } = await import('../../soundTurn')
    page.followFocusRound(new QueryClient())
    page.setTimer('running')
    await vi.waitFor(() => expect(player.calls).toContainEqual(expect.stringMatching('^queue')))
    player.report.now({ playing: true, trackId: 'b' })
    player.calls.length = 0
    const save = (id: string) =>
      useMusicDownloads.setState({ saved: new Map([[id, { id, track: makeTrack(id), bytes: 1, savedAt: 1 }]]) })
    return { ...page, save, takeSoundTurn }
  }

  test('comes back with the network', async () => {
    await playRound()
    goOffline(true)
    player.report.now({ error: 'network', trackId: 'b' })
    await new Promise(resolve => setTimeout(resolve, 20))
    expect(player.calls).toEqual([])
    await returnOnline()
    expect(player.calls).toEqual([fresh])
  })

  test('begins with the network when the round began without one', async () => {
    const { followFocusRound, setTimer } = await openPage({ onlyWhileFocusing: true })
    goOffline(true)
    followFocusRound(new QueryClient())
    setTimer('running')
    await new Promise(resolve => setTimeout(resolve, 50))
    player.calls.length = 0
    await returnOnline()
    expect(player.calls).toContain('queue fresh:c,fresh:a,fresh:b from 0')
  })

  test('asks for fresh links until they come', async () => {
    await playRound()
    vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] })
    const answer = vi.fn().mockRejectedValueOnce(new TypeError()).mockRejectedValueOnce(new TypeError())
    vi.stubGlobal('fetch', answer.mockResolvedValue(Response.json(sentList('fresh'))))
    player.report.now({ error: 'expired', trackId: 'b' })
    await vi.advanceTimersByTimeAsync(4000)
    expect([answer.mock.calls.length, player.calls]).toEqual([1, []])
    await vi.advanceTimersByTimeAsync(20_000)
    expect([answer.mock.calls.length, player.calls]).toEqual([3, [fresh]])
  })

  test('goes on with a track that the device has', async () => {
    const { save } = await playRound()
    save('a')
    goOffline(true)
    player.report.now({ error: 'network', trackId: 'b' })
    await vi.waitFor(() => expect(player.calls).toEqual(['index 1']))
  })

  test('stays silent when it was paused before its fresh links come', async () => {
    const { setTimer } = await playRound()
    const endsWith = (last: string) => vi.waitFor(() => expect(player.calls.at(-1)).toBe(`${last}, silent`))
    setTimer('paused')
    player.report.now({ trackId: 'b' })
    // The student looks for a place in the track.
    player.report.now({ error: 'expired', trackId: 'b' })
    await endsWith(fresh)

    player.report.now({ error: 'expired', trackId: 'b' })
    let answer = (_: Response) => {}
    const ask = vi.fn(() => new Promise<Response>(resolve => (answer = resolve)))
    vi.stubGlobal('fetch', ask)
    setTimer('running')
    await vi.waitFor(() => expect(ask).toHaveBeenCalled())
    setTimer('paused')
    answer(Response.json(sentList('late')))
    await endsWith('queue late:c,late:a,late:b from 2')
  })

  test('stays silent in a break, and while a podcast plays', async () => {
    const { setTimer, takeSoundTurn } = await playRound()
    goOffline(true)
    player.report.now({ error: 'network', trackId: 'b' })
    setTimer('running', 'short')
    await returnOnline()
    expect(player.calls.splice(0)).toEqual(['pause'])

    setTimer('running')
    await vi.waitFor(() => expect(player.calls).toEqual(['play']))
    player.report.now({ playing: true, trackId: 'b' })
    goOffline(true)
    player.report.now({ error: 'network', trackId: 'b' })
    await new Promise(resolve => setTimeout(resolve, 20))
    takeSoundTurn({ pause: () => {} })
    await returnOnline()
    expect(player.calls).toEqual(['play', `${fresh}, silent`])
  })
})
