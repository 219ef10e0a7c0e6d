import { openDB } from 'idb'
import { vi } from 'vitest'
import type { ToastOptions } from '@/ui/toast/toast'

export const showToast = vi.fn<(message: string, options?: ToastOptions) => string>()

/** Simulates a window of the app. It has its own module instances and shares the database with all the others. */
export async function openTestWindow() {
  vi.resetModules()
  vi.doMock('@/ui/toast/toast', () => ({ showToast }))
  const [store, tasks, timer, finish, tick, native, question, database, merge, queue] = await Promise.all([
    import('./studyStore'),
    import('./studyActions'),
    import('../timer/timerActions'),
    import('../timer/finishPhase'),
    import('../timer/timerTick'),
    import('../timer/nativeReports'),
    import('../afterRound/askAboutTask'),
    import('../device/studyDatabase'),
    import('../sync/merge'),
    import('../device/writeQueue'),
  ])
  const hydrating = tasks.hydrateStudyStore()
  const read = store.useStudyStore.getState
  return {
    ...tasks,
    ...timer,
    ...finish,
    ...tick,
    ...native,
    ...question,
    ...database,
    ...merge,
    ...queue,
    hydrating,
    read,
  }
}

/** Blocks the database with an open transaction, as another page could. Returns a function that releases it. */
export async function holdStudyDatabase() {
  const database = await openDB('orvane-study')
  const transaction = database.transaction([...database.objectStoreNames], 'readwrite')
  let held = true
  const keeping = (async () => {
    while (held) await transaction.objectStore('tasks').get('none')
  })()
  return async () => {
    held = false
    await keeping
    database.close()
  }
}

/**
 * The browser refuses each write, as it does when little of the disk is left. Returns a function that makes room again.
 */
export function fillDevice() {
  const { put } = IDBObjectStore.prototype
  const writing = vi.spyOn(IDBObjectStore.prototype, 'put').mockImplementation(function (this: IDBObjectStore, ...row) {
    const request = put.apply(this, row)
    const refuse = () => Reflect.get(this.transaction, '_abort').call(this.transaction, 'QuotaExceededError')
    request.addEventListener('success', refuse)
    return request
  })
  return () => writing.mockRestore()
}

/**
 * With nothing left of the disk, the browser drops its connections and opens no database. Returns a function that makes
 * room again.
 */
export function fillDeviceUp() {
  const refuse = (name: string) => () => {
    throw new DOMException('full', name)
  }
  const spies = [
    vi.spyOn(indexedDB, 'open').mockImplementation(refuse('QuotaExceededError')),
    vi.spyOn(IDBDatabase.prototype, 'transaction').mockImplementation(refuse('InvalidStateError')),
  ]
  return () => {
    for (const spy of spies) spy.mockRestore()
  }
}

/** Installs a fake `navigator.locks` that all test windows share. Returns a function that removes it. */
export function installLocks() {
  const last = new Map<string, Promise<unknown>>()
  const request = (name: string, _options: LockOptions, task: () => Promise<unknown>) => {
    const turn = (last.get(name) ?? Promise.resolve()).then(task)
    last.set(name, turn)
    return turn
  }
  Object.defineProperty(navigator, 'locks', { value: { request }, configurable: true })
  return () => Reflect.deleteProperty(navigator, 'locks')
}

/** Fakes the date and the timers. `setImmediate` stays real, because the fake IndexedDB runs on it. */
export function controlClock(now: string) {
  vi.useFakeTimers({
    toFake: ['Date', 'setTimeout', 'clearTimeout', 'setInterval', 'clearInterval'],
    now: new Date(now),
  })
}

/** Advances the fake clock in small steps, and lets pending database work run after each step. */
export async function passTime(seconds: number, stepSeconds = 0.25) {
  for (let passedSeconds = 0; passedSeconds < seconds; passedSeconds += stepSeconds) {
    await vi.advanceTimersByTimeAsync(1000 * stepSeconds)
    for (let turn = 0; turn < 30; turn++) await new Promise(resolve => setImmediate(resolve))
  }
}
