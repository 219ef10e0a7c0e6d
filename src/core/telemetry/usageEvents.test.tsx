import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { fakeServer } from '../testPage'

/** Imports a fresh queue, as a page load does, for a signed-in student. */
async function openQueue() {
  vi.resetModules()
  const queue = await import('./usageEvents')
  queue.setUsageEventUser('a')
  return { ...queue, add: (count: number) => Array.from({ length: count }, () => queue.enqueueUsageEvent('tap')) }
}

const namesIn = (calls: { body: unknown }[]) => calls.map(({ body }) => (body as { events: unknown[] }).events.length)
const pass = (ms: number) => vi.advanceTimersByTimeAsync(ms)

beforeEach(() => {
  localStorage.clear()
  vi.useFakeTimers()
})
afterEach(() => void vi.useRealTimers())

test('events go out in batches: at once when there are forty, else after a minute', async () => {
  const { calls } = fakeServer(() => ({ body: null }))
  const { add } = await openQueue()
  add(39)
  await pass(0)
  expect(calls).toHaveLength(0)
  add(2)
  await pass(0)
  expect(namesIn(calls)).toEqual([40])
  await pass(60_000)
  expect(namesIn(calls)).toEqual([40, 1])
})

test('while the server fails, the pauses grow and the newest events are kept; a refused batch is dropped', async () => {
  let status = 503
  const { calls } = fakeServer(() => ({ status }))
  const { add } = await openQueue()
  add(250)
  const times: number[] = []
  for (let seconds = 0, known = 0; times.length < 4; seconds += 10) {
    if (calls.length > known) times.push(seconds)
    known = calls.length
    await pass(10_000)
  }
  expect(times.map((time, index) => time - (times[index - 1] ?? 0)).slice(1)).toEqual([120, 240, 480])

  status = 200
  await pass(1_200_000)
  const sent = calls.slice(4)
  expect(namesIn(sent).reduce((sum, count) => sum + count, 0)).toBe(200)

  status = 400
  calls.length = 0
  add(40)
  await pass(600_000)
  expect(calls).toHaveLength(1)
})

test('a send that fails or takes long is not counted, or it would be sent for ever', async () => {
  const { calls } = fakeServer(async () => {
    await new Promise(resolve => setTimeout(resolve, 6000))
    return { status: calls.length > 1 ? 400 : 200 }
  })
  const { add } = await openQueue()
  const { connectTelemetry } = await import('./telemetry')
  const { telemetrySink } = await import('./telemetrySink')
  connectTelemetry(telemetrySink)
  add(41)
  await pass(600_000)
  expect(namesIn(calls)).toEqual([40, 1])
})

test('nothing is counted for nobody, for the next student, or against the student’s wish', async () => {
  const { calls } = fakeServer(() => ({ body: null }))
  const { add, setUsageEventUser } = await openQueue()
  add(5)
  setUsageEventUser(null)
  add(5)
  setUsageEventUser('b')
  add(5)
  localStorage.setItem('velmor.analytics.off', '1')
  add(5)
  await pass(600_000)
  expect(calls).toEqual([])
})
