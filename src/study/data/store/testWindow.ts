import { openDB } from 'idb'
import { vi } from 'vitest'
import type { ToastOptions } from '@/ui/toast/toast'

export const showToast = vi.fn<(message: string, options?: ToastOptions) => string>()

/** A window of the app: its own instance of the modules, on the database that all windows share. */
export async function openTestWindow() {
  vi.resetModules()
  vi.doMock('@/ui/toast/toast', () => ({ showToast }))
  const [store, tasks, timer, database, merge, queue] = await Promise.all([
    import('./studyStore'),
    import('./studyActions'),
    import('../timer/timerActions'),
    import('../device/studyDatabase'),
    import('../sync/merge'),
    import('../device/writeQueue'),
  ])
  const hydrating = tasks.hydrateStudyStore()
  return { ...tasks, ...timer, ...database, ...merge, ...queue, hydrating, read: store.useStudyStore.getState }
}

/** Another page that keeps the database to itself; answers the function that lets go. */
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

/** Named locks for all windows: one holder after the other. */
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

/** Clock and timers in the test's hands; the database goes on by itself. */
export function controlClock(now: string) {
  vi.useFakeTimers({
    toFake: ['Date', 'setTimeout', 'clearTimeout', 'setInterval', 'clearInterval'],
    now: new Date(now),
  })
}

/** Lets time pass in steps between which the database gets its turn. */
export async function passTime(seconds: number, step = 0.25) {
  for (let passed = 0; passed < seconds; passed += step) {
    await vi.advanceTimersByTimeAsync(1000 * step)
    for (let turn = 0; turn < 30; turn++) await new Promise(resolve => setImmediate(resolve))
  }
}
