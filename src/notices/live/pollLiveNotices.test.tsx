import { afterEach, beforeEach, expect, test, vi } from 'vitest'

const apiFetch = vi.hoisted(() => vi.fn())
const showLiveNotice = vi.hoisted(() => vi.fn())
vi.mock('@/core/api/apiFetch', () => ({ apiFetch }))
vi.mock('./liveNotices', () => ({ showLiveNotice }))

const { pollLiveNotices } = await import('./pollLiveNotices')

const notice = { kind: 'cheer', title: 'آفرین', body: '', url: '', tag: null }
let startedAt: number
let requests: { at: number; path: string }[]
let stop: () => void

/** Serves these responses in order. Any later request stays open until it is aborted. */
function serve(...answers: unknown[]) {
  apiFetch.mockImplementation((path: string, { signal }: { signal: AbortSignal }) => {
    requests.push({ at: Math.round((Date.now() - startedAt) / 1000), path: path.replace('/api/v1/play/live', '') })
    const answer = answers.shift()
    if (answer instanceof Error) return Promise.reject(answer)
    if (answer) return Promise.resolve(answer)
    return new Promise((_, reject) => signal.addEventListener('abort', () => reject(signal.reason)))
  })
}

function show(visible: boolean) {
  vi.spyOn(document, 'hidden', 'get').mockReturnValue(!visible)
  document.dispatchEvent(new Event('visibilitychange'))
}

beforeEach(() => {
  vi.useFakeTimers()
  startedAt = Date.now()
  requests = []
  showLiveNotice.mockReset()
})
afterEach(() => {
  stop()
  vi.useRealTimers()
  vi.restoreAllMocks()
})

test('waits ever longer while requests fail, and is quick again after an answer', async () => {
  const down = new Error('down')
  serve(down, down, down, down, down, { after: 4, notices: [notice] }, down)
  stop = pollLiveNotices()
  await vi.advanceTimersByTimeAsync(70_000)
  expect(requests.map(({ at }) => at)).toEqual([0, 2, 6, 14, 30, 60, 61, 63])
  expect(requests.at(-1)?.path).toBe('?after=4')
  expect(showLiveNotice).toHaveBeenCalledTimes(1)
})

test('answers that come at once without news are a second apart', async () => {
  serve(...Array(3).fill({ after: 1, notices: [] }))
  stop = pollLiveNotices()
  await vi.advanceTimersByTimeAsync(10_000)
  expect(requests.map(({ at }) => at)).toEqual([0, 1, 2, 3])
})

test('a hidden page has no request open, and goes on from its cursor', async () => {
  serve({ after: 7, notices: [] })
  stop = pollLiveNotices()
  await vi.advanceTimersByTimeAsync(5000)
  show(false)
  await vi.advanceTimersByTimeAsync(60_000)
  expect(requests).toHaveLength(2)
  show(true)
  window.dispatchEvent(new Event('online'))
  await vi.advanceTimersByTimeAsync(100)
  expect(requests.slice(2)).toEqual([{ at: 65, path: '?after=7' }])
})
