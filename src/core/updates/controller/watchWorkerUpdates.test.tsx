import { afterEach, expect, test, vi } from 'vitest'
import { minuteMs } from '../../time/durations'

interface Moment {
  /** How old the page is when a new worker takes over. */
  ageMs?: number
  isTouched?: boolean
  typed?: string
  /** The music is paused, or plays. */
  music?: MediaSessionPlaybackState
  awayMs?: number
  /** Something is being sent or recorded. */
  isHeld?: boolean
  /** When the page last reloaded by itself. */
  reloadedMsAgo?: number
}

async function reloadsAfter({
  ageMs = 1000,
  isTouched,
  typed = '',
  music = 'paused',
  awayMs,
  isHeld,
  reloadedMsAgo,
}: Moment) {
  vi.resetModules()
  const reloadApp = vi.fn()
  vi.doMock('../../owner/reloadApp', () => ({ reloadApp }))
  vi.doMock('../skipUpdatesHere', () => ({ skipUpdatesHere: () => false }))
  const serviceWorker = Object.assign(new EventTarget(), { controller: {}, getRegistration: async () => undefined })
  Object.defineProperty(navigator, 'serviceWorker', { value: serviceWorker, configurable: true })
  const mediaSession = { metadata: {}, playbackState: music }
  Object.defineProperty(navigator, 'mediaSession', { value: mediaSession, configurable: true })
  const hidden = vi.spyOn(document, 'hidden', 'get').mockReturnValue(false)
  sessionStorage.clear()
  if (reloadedMsAgo) sessionStorage.setItem('study-quiet-reload-at', String(Date.now() - reloadedMsAgo))
  document.body.innerHTML = '<input type="checkbox" value="on"><textarea></textarea>'
  document.querySelector('textarea')!.value = typed

  const { changeLaunchState } = await import('../../launch/launchProgress')
  const { watchWorkerUpdates } = await import('./watchWorkerUpdates')
  changeLaunchState({ ready: true })
  const stop = watchWorkerUpdates()
  if (isHeld) (await import('../../pageHold')).holdPage()
  if (isTouched) window.dispatchEvent(new Event('pointerdown'))
  vi.advanceTimersByTime(ageMs)
  serviceWorker.controller = {}
  serviceWorker.dispatchEvent(new Event('controllerchange'))
  if (awayMs) {
    hidden.mockReturnValue(true)
    document.dispatchEvent(new Event('visibilitychange'))
    vi.advanceTimersByTime(awayMs)
    hidden.mockReturnValue(false)
    document.dispatchEvent(new Event('visibilitychange'))
  }
  stop()
  return reloadApp.mock.calls.length === 1
}

afterEach(() => {
  vi.useRealTimers()
  vi.restoreAllMocks()
})

test('a page moves to the newer files by itself only when the student loses nothing', async () => {
  vi.useFakeTimers()
  const cases: [moment: Moment, reloads: boolean][] = [
    [{ ageMs: 10_000 }, true],
    [{ ageMs: 20_000 }, false],
    [{ isTouched: true }, false],
    [{ isTouched: true, awayMs: 2 * minuteMs }, false],
    [{ isTouched: true, awayMs: 3 * minuteMs }, true],
    [{ isTouched: true, awayMs: 3 * minuteMs, typed: 'سؤال' }, false],
    [{ isTouched: true, awayMs: 3 * minuteMs, music: 'playing' }, false],
    [{ isTouched: true, awayMs: 20 * minuteMs, isHeld: true }, false],
    // By then it must have failed without a word.
    [{ isTouched: true, awayMs: 40 * minuteMs, isHeld: true }, true],
    [{ reloadedMsAgo: 9 * minuteMs }, false],
    [{ reloadedMsAgo: 11 * minuteMs }, true],
    // The clock was set back since.
    [{ reloadedMsAgo: -60 * minuteMs }, true],
  ]
  for (const [moment, reloads] of cases) expect([moment, await reloadsAfter(moment)]).toEqual([moment, reloads])
})

test('a page that can’t be shown is loaded anew when newer files come, but not over and over', async () => {
  vi.resetModules()
  const reloadApp = vi.fn()
  vi.doMock('../../owner/reloadApp', () => ({ reloadApp }))
  const serviceWorker = Object.assign(new EventTarget(), { controller: {} })
  Object.defineProperty(navigator, 'serviceWorker', { value: serviceWorker, configurable: true })
  sessionStorage.clear()
  const { reloadWithNewerFiles } = await import('../quietReload')
  reloadWithNewerFiles()
  expect(reloadApp).not.toHaveBeenCalled()
  for (const _ of ['first', 'again']) {
    serviceWorker.controller = {}
    serviceWorker.dispatchEvent(new Event('controllerchange'))
  }
  expect(reloadApp).toHaveBeenCalledOnce()
})
