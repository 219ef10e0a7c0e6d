/*
 * Checks the seek bar and the panel around it against a mocked player, which only notes the
 * positions that it is sent to and the calls of `next`. The clock, the bar's rectangle and the
 * store's state are fixed before each test, so that a pointer's x or a key leads to an exact
 * position. The noted positions are shared by the tests and emptied after each.
 */
import { QueryClient, QueryClientProvider } from '@tanstack/react-query'
import { fireEvent, render, screen } from '@testing-library/react'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { minuteMs } from '@/core/time/durations'
import { tap } from '@/ui/activity/testTap'
import { useFocusMusic } from '../store/musicStore'
import { makeTrack } from '../testTracks'
import type { FocusTrack } from '../tracks/trackRecords'
import { NowPlayingPanel } from './NowPlayingPanel'
import { SeekBar } from './SeekBar'

/**
 * Vitest moves `vi.mock` above the imports, so what its factory uses has to be hoisted too.
 */
const seeks = vi.hoisted(() => [] as number[])
const next = vi.hoisted(() => vi.fn())
vi.mock('../player/focusPlayer', () => ({
  getFocusPlayer: () => ({ next, seekTo: async (positionMs: number) => void seeks.push(positionMs) }),
}))

beforeEach(() => {
  vi.spyOn(Date, 'now').mockReturnValue(1_000_000)
  // The bar reaches from x = 100 to x = 300, so each pixel stands for one second of the 200-second
  // track.
  vi.spyOn(Element.prototype, 'getBoundingClientRect').mockReturnValue({ left: 100, width: 200 } as DOMRect)
  Element.prototype.setPointerCapture ??= () => {}
  // Two minutes into the track, of which the player told half a minute ago.
  useFocusMusic.setState({ playing: true, positionMs: 1.5 * minuteMs, positionAt: 970_000, durationMs: 200_000 })
})
afterEach(() => {
  seeks.length = 0
  vi.useRealTimers()
  vi.restoreAllMocks()
})

const bar = () => screen.getByRole('slider')
const at = (clientX: number) => ({ clientX, button: 0, pointerId: 1 })

test('a drag shows where it leads, and moves there when it ends', () => {
  render(<SeekBar enabled />)
  fireEvent.pointerDown(bar(), at(120))
  fireEvent.pointerMove(bar(), at(180))
  // x = 180 is 80 pixels into the bar: 80 seconds are 1:20, and 120 seconds are left.
  expect(screen.getByText('۱:۲۰')).toBeTruthy()
  expect(screen.getByText('-۲:۰۰')).toBeTruthy()
  fireEvent.pointerCancel(bar())
  expect(seeks).toEqual([])
  fireEvent.pointerDown(bar(), at(180))
  fireEvent.pointerUp(bar())
  expect(seeks).toEqual([80_000])
})

test('the arrows move ten seconds from where the track is now, and no further than its end', () => {
  render(<SeekBar enabled />)
  fireEvent.keyDown(bar(), { key: 'ArrowLeft' })
  // The last report of 90 s is 30 s old, so the track is at 120 s and the step back leads to 110
  // s.
  expect(seeks).toEqual([110_000])
  // Each press has to build on the one before: from 110 s the ninth reaches 200 s, and the other
  // three must stay there.
  for (let press = 0; press < 12; press++) fireEvent.keyDown(bar(), { key: 'ArrowRight' })
  expect(seeks.at(-1)).toBe(200_000)
})

test('where the player cannot seek, the bar takes no input', () => {
  render(<SeekBar enabled={false} />)
  fireEvent.pointerDown(bar(), at(180))
  fireEvent.pointerUp(bar())
  fireEvent.keyDown(bar(), { key: 'ArrowRight' })
  expect(seeks).toEqual([])
})

test('a double tap on the first track presses no button of the panel, which grows under the finger', () => {
  const track = makeTrack('a')
  const client = new QueryClient()
  const panelWith = (current: FocusTrack | null) => (
    <QueryClientProvider client={client}>
      <NowPlayingPanel current={current} queue={[track]} fold={null} />
    </QueryClientProvider>
  )
  vi.useFakeTimers()
  tap(document.body)
  render(panelWith(null)).rerender(panelWith(track))
  const pressNext = () => tap(screen.getByRole('button', { name: 'آهنگ بعدی' }))
  // Only 100 ms after the first tap, this press still counts as part of a double tap. The one 400
  // ms later is meant for the button.
  vi.advanceTimersByTime(100)
  pressNext()
  expect(next).not.toHaveBeenCalled()
  vi.advanceTimersByTime(400)
  pressNext()
  expect(next).toHaveBeenCalledOnce()
})
