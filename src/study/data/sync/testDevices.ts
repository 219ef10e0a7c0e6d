import { IDBFactory } from 'fake-indexeddb'
import { vi } from 'vitest'
import { openPage, sessionOf } from '@/core/testPage'

// Several devices of one student in one test. Each has its own copy of the app, its own storage, clock and line. Only
// one of them runs at a time, until it has nothing left to do but wait for an answer or for time to pass. So minutes
// take milliseconds, and the same seed gives the same history.

type Job = () => unknown

interface Planned {
  at: number
  /** Null for the server. */
  device: TestDevice | null
  job: Job
}

async function openApp() {
  const core = await openPage()
  await core.claimAccountOwner(sessionOf('student'))
  const [sending, pulling, actions, store] = await Promise.all([
    import('./sendOutbox'),
    import('./pullReply'),
    import('../store/studyActions'),
    import('../store/studyStore'),
  ])
  void actions.hydrateStudyStore()
  return { ...sending, ...pulling, ...actions, read: store.useStudyStore.getState }
}

export interface TestDevice {
  app: Awaited<ReturnType<typeof openApp>>
  /** By how much its clock is ahead. */
  aheadMs: number
  isOnline: boolean
  /** The longest time that a call needs to the server, and the answer back. */
  slowMs: number
  /** How many of a hundred answers get lost. */
  lossPercent: number
}

interface Answer {
  body: object
  /** Is called when the answer arrives. */
  onHeard: () => void
}

type Serve = (device: TestDevice, body: unknown) => Answer

/** `random` returns a whole number between the two, both included. */
export function createTestDevices(startsAt: string, random: (from: number, to: number) => number, serve: Serve) {
  let now = Date.parse(startsAt)
  let active: TestDevice | null = null
  const planned = new Set<Planned>()
  const stores = new Map<TestDevice | null, { indexedDB: IDBFactory; localStorage: object }>()

  function plan(at: number, device: TestDevice | null, job: Job) {
    const entry = { at, device, job }
    planned.add(entry)
    return entry
  }

  // The fake database does each of its steps in a `setImmediate`.
  const { setImmediate } = globalThis
  let steps = 0
  vi.stubGlobal('setImmediate', (step: Job) => {
    steps++
    setImmediate(() => {
      steps--
      step()
    })
  })
  async function untilIdle() {
    for (let idle = 0; idle < 2; idle = steps ? 0 : idle + 1) await new Promise(resolve => setImmediate(resolve))
  }

  async function runOn(device: TestDevice | null, job: Job) {
    active = device
    vi.setSystemTime(now + (device?.aheadMs ?? 0))
    for (const [name, store] of Object.entries(stores.get(device) ?? {})) vi.stubGlobal(name, store)
    await job()
    await untilIdle()
  }

  vi.useFakeTimers({ toFake: ['Date'] })
  vi.stubGlobal('setTimeout', (job: (...values: unknown[]) => void, ms = 0, ...values: unknown[]) =>
    plan(now + ms, active, () => job(...values)),
  )
  vi.stubGlobal('clearTimeout', (entry: Planned) => planned.delete(entry))
  vi.spyOn(Math, 'random').mockImplementation(() => random(0, 999) / 1000)
  // Events of the same moment are sorted by their ids.
  let ids = 0
  vi.spyOn(crypto, 'randomUUID').mockImplementation(() => `${ids++}-0-0-0-0`)
  vi.spyOn(navigator, 'onLine', 'get').mockImplementation(() => active?.isOnline ?? true)

  vi.stubGlobal('fetch', (_path: string, { body }: RequestInit = {}) => {
    const device = active!
    const wayMs = () => random(10, device.slowMs)
    return new Promise((resolve, reject) => {
      const fail = () => reject(new TypeError('Failed to fetch'))
      if (!device.isOnline) return plan(now, device, fail)
      return plan(now + wayMs(), null, () => {
        if (!device.isOnline) return plan(now, device, fail)
        const answer = serve(device, body && JSON.parse(String(body)))
        const text = JSON.stringify(answer.body)
        if (random(1, 100) <= device.lossPercent) return plan(now + 1000, device, fail)
        return plan(now + wayMs(), device, () => {
          if (!device.isOnline) return fail()
          answer.onHeard()
          resolve(new Response(text))
        })
      })
    })
  })

  return {
    now: () => now,
    plan,
    /** Runs what is due until then. */
    async passTo(end: number) {
      while (true) {
        const [next] = [...planned].filter(({ at }) => at <= end).toSorted((one, other) => one.at - other.at)
        if (!next) break
        planned.delete(next)
        now = Math.max(now, next.at)
        // A job may wait for what only comes later.
        await runOn(next.device, () => void next.job())
      }
      now = end
    },
    async open(): Promise<TestDevice> {
      const device = { aheadMs: 0, isOnline: true, slowMs: 100, lossPercent: 0 } as TestDevice
      stores.set(device, { indexedDB: new IDBFactory(), localStorage: new Storage() })
      await runOn(device, async () => {
        device.app = await openApp()
      })
      return device
    },
  }
}
