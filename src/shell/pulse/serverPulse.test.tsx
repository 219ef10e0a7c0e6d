import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { type PulseSection, pulseSections } from '@/core/bus/invalidationBus'

const apiFetch = vi.fn()
const announced: PulseSection[][] = []

/** Imports a fresh copy of the module, as after a page load. */
async function loadPage() {
  vi.resetModules()
  vi.doMock('@/core/api/apiFetch', () => ({ apiFetch }))
  vi.doMock('@/core/android/appLifecycle', () => ({ onAppResume: () => () => {} }))
  const bus = await import('@/core/bus/invalidationBus')
  bus.setSectionChangeHandler(sections => announced.push([...sections]))
  return import('./serverPulse')
}

const answer = (revisions: Partial<Record<PulseSection, number>>) => ({
  revisions,
  server_time: '2026-03-21T08:00:00Z',
})
const pass = (seconds: number) => vi.advanceTimersByTimeAsync(1000 * seconds)

beforeEach(() => {
  vi.useFakeTimers()
  apiFetch.mockReset().mockResolvedValue(answer({ wallet: 3, study: 8 }))
  announced.length = 0
})
afterEach(() => {
  vi.useRealTimers()
  vi.restoreAllMocks()
})

interface Start {
  timer?: boolean
  /** How long the page stays in the background. */
  hiddenSeconds?: number
  failure?: Error
}
const starts: [string, Start, readonly (readonly PulseSection[])[]][] = [
  ['nothing, for all has just been fetched', {}, []],
  ['the study data while the timer runs', { timer: true }, [['study']]],
  ['nothing after a short while in the background', { hiddenSeconds: 15 }, []],
  ['all after a longer one', { hiddenSeconds: 25 }, [pulseSections]],
  ['all when a pulse failed before', { failure: new Error('offline') }, [pulseSections]],
]
test.each(starts)(
  'the first pulse announces %s',
  async (_, { timer = false, hiddenSeconds = 0, failure }, expected) => {
    const { startServerPulse } = await loadPage()
    // The student signs in meanwhile.
    await pass(60)
    if (failure) apiFetch.mockRejectedValueOnce(failure)
    const hidden = vi.spyOn(document, 'hidden', 'get').mockReturnValue(hiddenSeconds > 0)
    const stop = startServerPulse(timer)
    await pass(hiddenSeconds || 6)
    hidden.mockReturnValue(false)
    document.dispatchEvent(new Event('visibilitychange'))
    await pass(1)
    stop()
    expect(announced).toEqual(expected)
  },
)

test('later pulses announce what differs from the last good answer', async () => {
  const { runServerPulse } = await loadPage()
  const pulse = async (reply: unknown) => {
    apiFetch.mockResolvedValueOnce(reply)
    await runServerPulse(false)
    await pass(5)
    return announced.splice(0)
  }
  await pulse(answer({ wallet: 3, study: 8 }))
  expect(await pulse(answer({ wallet: 4, study: 8, play: 0 }))).toEqual([['wallet']])
  // An answer without `server_time` is invalid and is ignored.
  expect(await pulse({ revisions: { wallet: 9 } })).toEqual([])
  expect(await pulse(answer({ wallet: 4 }))).toEqual([['study']])
})

test('the pulse that is answered after lost ones wakes what waits for the network', async () => {
  const { runServerPulse } = await loadPage()
  const returned = vi.fn()
  window.addEventListener('online', returned)
  const calls: number[] = []
  for (const isLost of [false, true, true, false, false]) {
    if (isLost) apiFetch.mockRejectedValueOnce(new Error('timeout'))
    await runServerPulse(false)
    calls.push(returned.mock.calls.length)
    await pass(5)
  }
  window.removeEventListener('online', returned)
  expect(calls).toEqual([0, 0, 0, 1, 1])
})

test('one pulse at a time, five seconds apart, and none while nobody looks', async () => {
  const { runServerPulse } = await loadPage()
  const hidden = vi.spyOn(document, 'hidden', 'get').mockReturnValue(true)
  await runServerPulse(false)
  hidden.mockReturnValue(false)
  apiFetch.mockImplementationOnce(() => new Promise(resolve => setTimeout(resolve, 7000, answer({}))))
  const calls: number[] = []
  // The answer to the first comes after seven seconds.
  for (const pauseSeconds of [0, 4, 2, 2, 4, 1]) {
    await pass(pauseSeconds)
    void runServerPulse(false)
    calls.push(apiFetch.mock.calls.length)
  }
  expect(calls).toEqual([1, 1, 1, 2, 2, 3])
})

test.each([
  [false, 2],
  [true, 12],
])('with the timer running: %s, a minute has %i pulses after the first', async (running, count) => {
  const { startServerPulse } = await loadPage()
  const stop = startServerPulse(running)
  await pass(60)
  expect(apiFetch).toHaveBeenCalledTimes(1 + count)
  stop()
  await pass(60)
  window.dispatchEvent(new Event('online'))
  expect(apiFetch).toHaveBeenCalledTimes(1 + count)
})
