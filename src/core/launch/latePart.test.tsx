/*
 * Runs parts and late components on a fake clock through loading, failing, stalling and trying
 * again. Order matters: `hasStarted` and `hasTapped` belong to the module and are not set back, so
 * the first test must be the one that calls `loadLateParts`, and the click in the second relies on
 * the listener which that call has added. Later tests run in an app that has started and been
 * tapped.
 */
import { act, render, renderHook, screen } from '@testing-library/react'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { tappedParts } from '../api/foreground'
import { reloadApp } from '../owner/reloadApp'
import { captureError } from '../telemetry/telemetry'
import { ChunkLoadError } from './chunkLoadError'
import { type FailureProps, lateComponent } from './lateComponent'
import { latePart, loadLateParts } from './latePart'

// The test set-up has loaded these modules already, without the mocks.
vi.hoisted(() => vi.resetModules())
vi.mock('../owner/reloadApp')
vi.mock('../telemetry/telemetry')

/**
 * Matches `isChunkLoadError` by its message, so it is tried again, but is no `ChunkLoadError`, so
 * a failed `retry` goes on to `reloadIfServed`.
 */
const cut = new TypeError('Failed to fetch dynamically imported module: /assets/part.js')
const part = { name: 'kit' }
const pass = (ms: number) => act(() => vi.advanceTimersByTimeAsync(ms))

const StandIn = () => <p>skeleton</p>
const Failure = ({ trouble, onRetry }: FailureProps) => (
  <button type="button" onClick={onRetry}>
    {trouble}
  </button>
)

beforeEach(() => void vi.useFakeTimers())
afterEach(() => {
  vi.useRealTimers()
  vi.restoreAllMocks()
  vi.resetAllMocks()
  vi.unstubAllGlobals()
})

test('a part comes after the start, when the app is idle or on first use, and never before the first screen', async () => {
  const fetched: string[] = []
  const [, , onUse] = (['start', 'idle', 'use'] as const).map(when =>
    latePart(async () => ({ count: fetched.push(when) }), when),
  )
  await pass(60_000)
  expect(fetched).toEqual([])

  const hasTriedAll = loadLateParts()
  await pass(10)
  await hasTriedAll
  expect(fetched).toEqual(['start'])
  await pass(60_000)
  expect(fetched).toEqual(['start', 'idle'])

  renderHook(() => onUse!.usePart(true))
  await pass(0)
  expect(fetched).toEqual(['start', 'idle', 'use'])
})

test('only what a tap opens holds up other parts, and only until it is there or closed', async () => {
  const never = () => new Promise<never>(() => {})
  void latePart(never, 'use').load()
  expect(tappedParts.isRunning()).toBe(false)

  document.body.click()
  void latePart(never, 'use').loadExpected()
  expect(tappedParts.isRunning()).toBe(false)
  const sheet = latePart(never, 'use')
  const { rerender } = renderHook(({ isOpen }) => sheet.usePart(isOpen), { initialProps: { isOpen: true } })
  await pass(5000)
  expect(tappedParts.isRunning()).toBe(true)
  // The cleanup of the effect in `usePart` calls `letOthersGo`, which ends the race in
  // `tappedParts` though this fetch never settles.
  rerender({ isOpen: false })
  await pass(1000)
  expect(tappedParts.isRunning()).toBe(false)

  void latePart(async () => part, 'use').load()
  expect(tappedParts.isRunning()).toBe(true)
  await pass(1000)
  expect(tappedParts.isRunning()).toBe(false)
})

test('a fetch that fails is repeated ever more slowly until the part is there, and then no more', async () => {
  const fetchPart = vi.fn().mockRejectedValue(cut)
  const late = latePart(fetchPart, 'use')
  const { result } = renderHook(() => late.usePart(true))
  // Pauses of 1000, 1500 and 2250 ms put the tries at 0, 1000, 2500 and 4750 ms; the fifth would
  // come at 8125.
  await pass(5000)
  expect(fetchPart).toHaveBeenCalledTimes(4)
  // The tenth try comes after about 75 seconds. From then on the pause is capped at 30 seconds,
  // which makes 27 tries in 605 seconds.
  await pass(600_000)
  expect(fetchPart.mock.calls.length).toBeLessThan(30)

  fetchPart.mockClear().mockResolvedValue(part)
  await pass(30_000)
  expect(result.current).toBe(part)
  // The try that brought the part removed the `online` listener in `loadAhead`, so this event
  // starts nothing.
  window.dispatchEvent(new Event('online'))
  await late.load()
  await pass(600_000)
  expect(fetchPart).toHaveBeenCalledOnce()
})

test('without a network a failed fetch waits for the network to return', async () => {
  vi.spyOn(navigator, 'onLine', 'get').mockReturnValue(false)
  // A second try would succeed, so a part that is still null after ten minutes shows that no timer
  // was set.
  const fetchPart = vi.fn().mockRejectedValueOnce(cut).mockResolvedValue(part)
  const late = latePart(fetchPart, 'use')
  const { result } = renderHook(() => [late.usePart(true), late.useTrouble()])
  await pass(600_000)
  expect(result.current).toEqual([null, 'stalled'])

  window.dispatchEvent(new Event('online'))
  await pass(0)
  expect(result.current).toEqual([part, null])
})

test('a stalled screen shows its skeleton again while the next try is on its way, and does not flash for one that fails at once', async () => {
  const fetchScreen = vi.fn().mockRejectedValue(cut)
  const Screen = lateComponent(fetchScreen, { when: 'use', StandIn, Failure })
  const { container } = render(<Screen />)
  await pass(3000)
  const shown = new Set<string | null>()
  // Four more tries fail in this time, at about 4750, 8125, 13,188 and 20,781 ms. Each settles
  // before the 500 ms timer that would clear `trouble`.
  for (let passed = 0; passed < 20_000; passed += 100) {
    await pass(100)
    shown.add(container.textContent)
  }
  expect([...shown]).toEqual(['stalled'])

  fetchScreen.mockImplementation(() => new Promise((_, reject) => setTimeout(reject, 20_000, cut)))
  window.dispatchEvent(new Event('online'))
  await pass(1000)
  expect(container.textContent).toBe('skeleton')
})

test('an error in the code that came is reported once and not repeated, and leaves no skeleton behind', async () => {
  vi.spyOn(console, 'error').mockImplementation(() => {})
  const fault = new Error('x is undefined')
  const fetchCard = vi.fn().mockRejectedValue(fault)
  const Card = lateComponent(fetchCard, { when: 'use', StandIn })
  const { container } = render(<Card />)
  expect(container.textContent).toBe('skeleton')
  await pass(600_000)
  // After such an error `fetching` keeps its settled promise, and `load` returns that instead of
  // fetching again.
  await Card.load()
  expect(fetchCard).toHaveBeenCalledOnce()
  expect(captureError).toHaveBeenCalledExactlyOnceWith(fault, 'late_part')
  expect(container.textContent).toBe('')
})

test.each([
  ['shows the screen if it comes now', { error: cut, comes: true, isServed: true }, 'screen', 0],
  ['reloads if the browser keeps refusing it', { error: cut, comes: false, isServed: true }, 'stalled', 1],
  ['does not reload into a page that could not be had', { error: cut, comes: false, isServed: false }, 'stalled', 0],
  [
    'does not reload on a line that loses files',
    { error: new ChunkLoadError(), comes: false, isServed: true },
    'stalled',
    0,
  ],
])('trying a stalled screen again %s', async (_, { error, comes, isServed }, shown, reloads) => {
  // The second and third rows differ only in this answer, and so in whether `reloadApp` is called.
  vi.stubGlobal('fetch', async () => (isServed ? new Response('{}') : Promise.reject(new TypeError('no network'))))
  const fetchScreen = vi.fn().mockRejectedValue(error)
  const Screen = lateComponent(fetchScreen, { when: 'use', StandIn, Failure })
  const { container } = render(<Screen />)
  // Only two tries have failed by now, at 0 and 1000 ms; the third, at 2500 ms, brings the button.
  await pass(2000)
  expect(container.textContent).toBe('skeleton')
  await pass(1000)

  if (comes) fetchScreen.mockResolvedValue(() => <p>screen</p>)
  screen.getByRole('button').click()
  await pass(0)
  expect(container.textContent).toBe(shown)
  expect(reloadApp).toHaveBeenCalledTimes(reloads)
})
