import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { withWebLock } from './webLock'

/** A fake of the Web Locks API: a lock has one holder, a waiting request can be aborted, and `steal` works. */
function fakeLocks() {
  const held = new Map<string, { settled: Promise<unknown>; lose: (reason: unknown) => void }>()
  return {
    async request(name: string, { signal, steal }: LockOptions, task: () => Promise<unknown>) {
      if (steal) held.get(name)?.lose(new DOMException('stolen', 'AbortError'))
      while (held.has(name) && !steal) {
        await Promise.race([
          held.get(name)!.settled,
          new Promise((_, reject) => signal?.addEventListener('abort', () => reject(signal.reason))),
        ])
      }
      const running = task()
      const stolen = new Promise<never>((_, lose) => {
        held.set(name, { settled: running.catch(() => {}).then(() => held.delete(name)), lose })
      })
      return Promise.race([running, stolen])
    },
  }
}

beforeEach(() => {
  Object.defineProperty(navigator, 'locks', { value: fakeLocks(), configurable: true })
})
afterEach(() => {
  Reflect.deleteProperty(navigator, 'locks')
})

const after = <T,>(ms: number, result: T) => new Promise<T>(resolve => setTimeout(resolve, ms, result))

test('one window after the other', async () => {
  const steps: string[] = []
  const task = (name: string) => async () => {
    steps.push(`${name} starts`)
    steps.push(await after(10, `${name} ends`))
  }
  await Promise.all([withWebLock('sync', task('first'), 1000), withWebLock('sync', task('second'), 1000)])
  expect(steps).toEqual(['first starts', 'first ends', 'second starts', 'second ends'])
})

test('a lock that is held too long is taken over, and the holder still ends with its own result', async () => {
  const slow = withWebLock('sync', () => after(60, 'acknowledged'), 1000)
  const impatient = withWebLock('sync', () => after(1, 'started'), 10)
  expect(await impatient).toBe('started')
  expect(await slow).toBe('acknowledged')
})

test('a failing task runs once and fails', async () => {
  const task = vi.fn(() => Promise.reject(new Error('full')))
  await expect(withWebLock('sync', task, 1000)).rejects.toThrow('full')
  expect(task).toHaveBeenCalledOnce()
})
