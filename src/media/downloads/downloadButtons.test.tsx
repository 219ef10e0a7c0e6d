/*
 * Checks how the download buttons for tracks and videos treat taps that come close together or
 * just after a change of label. The stores are filled directly, and the button's label then tells
 * whether a tap would start, stop or delete. The waits run in real time, so their lengths are part
 * of what is tested.
 */
import { act, render, screen } from '@testing-library/react'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { tap } from '@/ui/activity/testTap'
import { VideoDownloadButton } from '../focus/sheet/VideoDownloadButton'
import { makeVideo } from '../focus/videos/testVideos'
import { useVideoDownloads } from '../focus/videos/videoDownloads'
import { useMusicDownloads } from '../music/downloads/musicDownloads'
import { DownloadToggle } from '../music/sheet/list/DownloadToggle'
import { OfflineCard } from '../music/sheet/OfflineCard'
import { makeTrack } from '../music/testTracks'

const track = makeTrack('a')
const savedTrack = { id: 'a', track, bytes: 7, savedAt: 0 }
/**
 * Waiting inside act lets React apply the updates that timers cause meanwhile, before the label is
 * read.
 */
const wait = (ms: number) => act(() => new Promise(resolve => setTimeout(resolve, ms)))
const label = () => screen.getByRole('button').getAttribute('aria-label') ?? screen.getByRole('button').textContent

beforeEach(() => {
  // Both stores get the same Map and Set instances, built anew before each test so that no
  // download carries over.
  const nothing = { supported: true, saved: new Map(), active: new Map(), failed: new Set<string>() }
  useMusicDownloads.setState(nothing)
  useVideoDownloads.setState(nothing)
  // No download ever ends.
  vi.stubGlobal('fetch', () => new Promise(() => {}))
})
afterEach(() => vi.unstubAllGlobals())
document.elementFromPoint = () => screen.queryByRole('button')

test.each([
  ['a track', <DownloadToggle key="a" track={track} />],
  ['all tracks', <OfflineCard key="b" tracks={[track]} />],
  ['a video', <VideoDownloadButton key="c" video={makeVideo('a')} />],
])('a double tap downloads %s, and a later tap stops that', async (_, button) => {
  render(button)
  await wait(750)
  tap(screen.getByRole('button'))
  // The second tap follows about 100 ms after the first and must not stop what that one started.
  await wait(100)
  tap(screen.getByRole('button'))
  await wait(750)
  expect(label()).toContain('توقف')
  tap(screen.getByRole('button'))
  await wait(0)
  expect(label()).toContain('دانلود')
  expect(label()).not.toContain('توقف')
})

test('who is about to stop the last download deletes no saved tracks', async () => {
  useMusicDownloads.setState({ active: new Map([['a', { received: 6, total: 7 }]]) })
  render(<OfflineCard tracks={[track]} />)
  await wait(50)
  // The download ends in one update, so no render sees the track as neither active nor saved.
  act(() => useMusicDownloads.setState({ active: new Map(), saved: new Map([['a', savedTrack]]) }))
  await wait(100)
  expect(label()).toBe('پاک کردن')
  // This tap comes about 100 ms after the label changed and must delete nothing; the same tap 700
  // ms later does delete.
  tap(screen.getByRole('button'))
  await wait(700)
  expect(label()).toBe('پاک کردن')
  tap(screen.getByRole('button'))
  await vi.waitFor(() => expect(label()).toBe('دانلود همه'))
})
