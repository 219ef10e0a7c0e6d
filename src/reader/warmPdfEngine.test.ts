import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import type { StartedEngine } from './kit/engine/startPdfEngine'
import { useStartedEngine, warmPdfEngine } from './warmPdfEngine'

const engine = {} as StartedEngine
vi.mock('./kit/engine/startPdfEngine', () => ({
  startPdfEngine: async ({ wasm }: { wasm: Promise<Blob> }) => Object.assign(engine, { size: (await wasm).size }),
}))

const network = vi.fn<typeof fetch>()
const minute = 60_000

/** An answer that brings a byte in each of these pauses, and then ends, breaks off or falls silent. */
const answer = (pausesMs: number[], end: 'ends' | 'breaks' | 'hangs' = 'ends') =>
  new Response(
    new ReadableStream({
      async start(body) {
        for (const pause of pausesMs) {
          await new Promise(resolve => setTimeout(resolve, pause))
          body.enqueue(new Uint8Array(1))
        }
        if (end === 'ends') body.close()
        if (end === 'breaks') body.error(new TypeError('network error'))
      },
    }),
    { headers: { 'content-length': '9' } },
  )

beforeEach(() => {
  vi.useFakeTimers()
  vi.stubGlobal('fetch', network)
})
afterEach(() => {
  vi.useRealTimers()
  vi.unstubAllGlobals()
})

test('the engine starts however slowly it comes, goes on after a cut, and fails only when nothing comes', async () => {
  network.mockResolvedValueOnce(answer([1000], 'hangs'))
  const silent = warmPdfEngine()
  const failure = expect(silent).rejects.toThrow('موتور نمایش کتاب راه نیفتاد')
  await vi.advanceTimersByTimeAsync(minute)
  await failure
  expect(useStartedEngine.getState()).toMatchObject({ engine: null, received: 1, total: 9 })

  // A request that fails would cost the browser what it has, so the next start first looks for the server.
  network.mockClear()
  network.mockRejectedValueOnce(new TypeError('offline'))
  network.mockResolvedValueOnce(new Response())
  network.mockResolvedValueOnce(answer([20_000, 20_000], 'breaks'))
  network.mockRejectedValueOnce(new TypeError('offline'))
  // The server is there again.
  network.mockResolvedValueOnce(new Response())
  network.mockResolvedValueOnce(answer([20_000, 20_000, 20_000]))
  const slow = warmPdfEngine()
  await vi.advanceTimersByTimeAsync(3 * minute)
  expect(network.mock.calls[0]![0]).toBe('/manifest.json')
  expect(await slow).toBe(engine)
  expect(engine).toEqual({ size: 3 })
  expect(useStartedEngine.getState()).toMatchObject({ engine, received: 3 })
})
