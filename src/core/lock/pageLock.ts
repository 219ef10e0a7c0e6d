import { randomId } from '../randomId'

// A page can hold a lock until it ends, and so tell the other windows that it still uses what it has stored. Without the
// Web Locks API there is no telling, and most likely no other window.

/** Returns false if another window has the lock. Otherwise this page has it until it ends. */
export function lockForPage(name: string) {
  return new Promise<boolean>(resolve => {
    const hold = (lock: Lock | null) => {
      resolve(lock !== null)
      return lock && new Promise(() => {})
    }
    if (!navigator.locks) return resolve(true)
    navigator.locks.request(name, { ifAvailable: true }, hold).catch(() => resolve(true))
  })
}

export const thisPage = randomId()
const lockPrefix = 'velmor.page.'
const lockOf = (page: string) => lockPrefix + page

const ended = new Set<string>()
const watches = new Map<string, Promise<void>>()

/** Shows this page to the other windows. Resolves when they can see it. */
export const showPage = () => lockForPage(lockOf(thisPage))

/** Whether the app is open in another window too. The root screen shows its page, so that the others find it here. */
export async function isOpenElsewhere() {
  const locks = await navigator.locks?.query().catch(() => null)
  return Boolean(locks?.held?.some(({ name }) => name?.startsWith(lockPrefix) && name !== lockOf(thisPage)))
}

/** Whether another page has ended. This is known only of pages that are watched. */
export const hasPageEnded = (page: string) => ended.has(page)

/** Resolves when it is known whether the page has ended. If it has not, its end is noticed later. */
export function watchPage(page: string) {
  const watch = watches.get(page) ?? startWatch(page)
  watches.set(page, watch)
  return watch
}

async function startWatch(page: string) {
  await noteEnd(page, { ifAvailable: true })
  if (!ended.has(page)) void noteEnd(page)
}

async function noteEnd(page: string, options?: LockOptions) {
  const note = (lock: Lock | null) => void (lock && ended.add(page))
  // Several windows may ask at the same time. An exclusive lock would make each take the others for the page itself.
  const asked = navigator.locks?.request(lockOf(page), { mode: 'shared', ...options }, note)
  await (asked ?? Promise.reject()).catch(() => ended.add(page))
}
