import { IDBFactory } from 'fake-indexeddb'
import { type IDBPDatabase, openDB } from 'idb'
import { beforeEach, expect, test, vi } from 'vitest'
import { openPage, sessionOf } from '../testPage'
import { getSeenClientCommands, markClientCommandSeen } from './clientCommands'
import { buildStorageReport } from './storageReport'

const ownerKey = 'velmor.account-owner:v1'
const shelfOf = (owner: string) => JSON.stringify({ state: { owner } })

beforeEach(() => {
  vi.unstubAllGlobals()
  vi.restoreAllMocks()
  vi.stubGlobal('indexedDB', new IDBFactory())
  localStorage.clear()
  sessionStorage.clear()
})

async function fillDatabase(name: string) {
  const database = await openDB(name, 1, { upgrade: created => created.createObjectStore('records') })
  await database.put('records', 'mine', 'a')
  database.close()
}

const countRecords = async () =>
  Object.fromEntries((await buildStorageReport()).indexed_db.map(({ name, stores }) => [name, stores.records]))

test.each([
  ['a new device', {}, 'keeps'],
  ['the same student', { [ownerKey]: 'b' }, 'keeps'],
  ['a device that someone signed out of', { [ownerKey]: '' }, 'keeps'],
  ['their own shelf, from before owners were recorded', { 'study-shelf': shelfOf('b') }, 'keeps'],
  ["another student's shelf from then", { 'study-shelf': shelfOf('a') }, 'wipes'],
  ["another student's device", { [ownerKey]: 'a' }, 'wipes'],
])('a student who comes to %s', async (_, stored, outcome) => {
  for (const [key, value] of Object.entries(stored)) localStorage.setItem(key, value)
  localStorage.setItem('study.pages.1', '12')
  const page = await openPage()
  const claimed = vi.fn()
  page.claimAccountOwner(sessionOf('b')).then(claimed)

  await vi.waitFor(() => expect(claimed.mock.calls.length + page.reloadApp.mock.calls.length).toBe(1))
  expect(page.reloadApp).toHaveBeenCalledTimes(outcome === 'wipes' ? 1 : 0)
  expect(localStorage.getItem('study.pages.1')).toBe(outcome === 'wipes' ? null : '12')
  expect(localStorage.getItem(ownerKey)).toBe('b')
})

test('a page that signed out starts afresh for the next session, and another window takes the device over', async () => {
  const page = await openPage()
  await page.claimAccountOwner(sessionOf('a'))
  await page.wipeAndReleaseOwner()
  page.markSignedOut()
  page.claimAccountOwner(sessionOf('a'))
  await vi.waitFor(() => expect(page.reloadApp).toHaveBeenCalledTimes(1))

  const other = await openPage()
  await other.claimAccountOwner(sessionOf('a'))
  window.dispatchEvent(new StorageEvent('storage', { key: ownerKey, newValue: 'a' }))
  expect(other.reloadApp).not.toHaveBeenCalled()
  window.dispatchEvent(new StorageEvent('storage', { key: ownerKey, newValue: '' }))
  expect(other.reloadApp).toHaveBeenCalledTimes(1)
})

test('what a page still writes after a sign-out in another window does not fall to the next student', async () => {
  const page = await openPage()
  const { writeText } = await import('../storage/localStore')
  await page.claimAccountOwner(sessionOf('a'))
  expect(writeText('study.reading.outbox', 'read by a')).toBe(true)

  localStorage.clear()
  localStorage.setItem(ownerKey, '')
  expect(writeText('study.reading.outbox', 'read by a')).toBe(false)
  expect(writeText('study-theme', 'light')).toBe(true)
  expect(Object.keys(localStorage).sort()).toEqual(['study-theme', ownerKey])
})

test('a wipe takes what its scopes name; without scopes all but what belongs to the device', async () => {
  for (const name of ['orvane-study', 'orvane-reader', 'velmor-html-storage', 'orvane-library'])
    await fillDatabase(name)
  const keys = ['study.pages.1', 'velmor-wallet', 'study-shelf', 'velmor.flags.device.v1', 'study-theme', 'anything']
  for (const key of keys) localStorage.setItem(key, 'x')
  sessionStorage.setItem('velmor-onboarding', 'x')
  sessionStorage.setItem('study-quiet-reload-at', 'x')
  const deleted: string[] = []
  vi.stubGlobal('caches', {
    keys: async () => ['pages-precache', 'covers'],
    delete: async (name: string) => deleted.push(name),
  })
  const page = await openPage()
  const { writeText } = await import('../storage/localStore')
  const hook = vi.fn(() => Promise.reject(new Error('a hook that fails')))
  page.registerWipeHook(hook)

  await page.wipeLocalData(['reader', 'settings'])
  expect(await countRecords()).toEqual({
    'orvane-study': 1,
    'orvane-reader': 0,
    'velmor-html-storage': 0,
    'orvane-library': 1,
  })
  expect(Object.keys(localStorage).sort()).toEqual(['anything', 'study-shelf', 'study-theme', 'velmor.flags.device.v1'])
  expect(Object.keys(sessionStorage)).toEqual(['study-quiet-reload-at'])
  expect(deleted).toEqual([])
  // A store that still has the old balance in memory must not write it back after the wipe.
  expect([writeText('velmor-wallet', 'x'), writeText('study-shelf', 'x')]).toEqual([false, true])

  await page.wipeLocalData()
  expect(await countRecords()).toMatchObject({ 'orvane-study': 0, 'orvane-library': 1 })
  expect(Object.keys(localStorage).sort()).toEqual(['study-theme', 'velmor.flags.device.v1'])
  expect(deleted).toEqual(['covers'])
  expect(hook.mock.calls.map(([scopes]: unknown[]) => [...(scopes as Set<string>)])).toEqual([
    ['reader', 'settings'],
    ['study', 'reader', 'library', 'settings', 'caches'],
  ])
})

/** Opens the study database as the app does. */
async function openStudy(): Promise<IDBPDatabase> {
  const { openDatabase } = await import('../storage/databases')
  const upgrade = (created: IDBPDatabase) => {
    created.createObjectStore('tasks')
    created.createObjectStore('meta', { keyPath: 'key' })
  }
  return openDatabase('orvane-study', { version: 1, upgrade: upgrade as never, onClosed: () => {} }) as never
}

async function readTasks() {
  const database = await openStudy()
  const tasks = await database.getAll('tasks')
  database.close()
  return tasks
}

async function storeTask(task: string) {
  const database = await openStudy()
  await database.put('tasks', task, 'task')
  // The owner's name is noted in the background.
  await vi.waitFor(async () => expect(await database.count('meta')).toBe(1))
  database.close()
}

/** With nothing left of the disk, the browser doesn't open a database. Returns a function that makes room again. */
function fillDevice() {
  const opening = vi.spyOn(indexedDB, 'open').mockImplementation(() => {
    throw new DOMException('Encountered full disk', 'QuotaExceededError')
  })
  return () => opening.mockRestore()
}

test.each([
  { who: 'another student', isLost: false, finds: [] },
  { who: 'another student', isLost: true, finds: [] },
  { who: 'the same student', isLost: true, finds: ['hers'] },
])('after a sign-out on a full device, $who finds $finds (localStorage lost: $isLost)', async row => {
  const first = await openPage()
  await first.claimAccountOwner(sessionOf('a'))
  await storeTask('hers')
  const makeRoom = fillDevice()
  await first.wipeAndReleaseOwner()
  if (row.isLost) localStorage.clear()

  const next = await openPage()
  await next.claimAccountOwner(sessionOf(row.who === 'the same student' ? 'a' : 'b'))
  await expect(readTasks()).rejects.toThrow('full disk')
  makeRoom()
  expect(await readTasks()).toEqual(row.finds)
  await storeTask('new')
  await openPage()
  expect(await readTasks()).toEqual(['new'])
})

const storeWithout = (method: 'getItem' | 'setItem') =>
  new Proxy(localStorage, {
    get(store, key) {
      if (key === method) throw new DOMException('The operation is insecure', 'SecurityError')
      return Reflect.get(store, key)
    },
  })

test.each([
  { who: 'the same student', id: 'a', finds: ['hers'], open: () => null },
  { who: 'another student', id: 'b', finds: [], open: () => null },
  { who: 'another student', id: 'b', finds: [], open: () => storeWithout('getItem') },
])('while localStorage can’t be read, $who finds $finds, and later what was made meanwhile', async row => {
  const first = await openPage()
  await first.claimAccountOwner(sessionOf('a'))
  await storeTask('hers')
  localStorage.setItem('study.pages.1', '12')
  const whole = localStorage
  // Firefox has none if its settings say so.
  vi.stubGlobal('localStorage', row.open())
  const next = await openPage()
  await next.claimAccountOwner(sessionOf(row.id))
  expect(next.isOwnerSignedIn()).toBe(true)
  expect(await readTasks()).toEqual(row.finds)
  await storeTask('new')

  vi.stubGlobal('localStorage', whole)
  const last = await openPage()
  const claimed = vi.fn()
  last.claimAccountOwner(sessionOf(row.id)).then(claimed)
  await vi.waitFor(() => expect(claimed.mock.calls.length + last.reloadApp.mock.calls.length).toBe(1))
  await openPage()
  expect(await readTasks()).toEqual(['new'])
  expect(localStorage.getItem('study.pages.1')).toBe(row.id === 'a' ? '12' : null)
})

test('who comes back together with localStorage finds nothing of somebody who was there meanwhile', async () => {
  const first = await openPage()
  await first.claimAccountOwner(sessionOf('a'))
  await storeTask('hers')
  const whole = localStorage
  vi.stubGlobal('localStorage', null)
  await (await openPage()).claimAccountOwner(sessionOf('b'))
  await storeTask('his')

  vi.stubGlobal('localStorage', whole)
  const next = await openPage()
  await next.claimAccountOwner(sessionOf('a'))
  await readTasks()
  await vi.waitFor(() => expect(next.reloadApp).toHaveBeenCalled())
  await openPage()
  expect(await readTasks()).toEqual([])
})

test('a device that stores no new owner is wiped for the next student once, and not at each start', async () => {
  const first = await openPage()
  await first.claimAccountOwner(sessionOf('a'))
  await storeTask('hers')
  vi.stubGlobal('localStorage', storeWithout('setItem'))
  const next = await openPage()
  void next.claimAccountOwner(sessionOf('b'))
  await vi.waitFor(() => expect(next.reloadApp).toHaveBeenCalled())
  const last = await openPage()
  await last.claimAccountOwner(sessionOf('b'))
  expect(await readTasks()).toEqual([])
})

test('a database that refuses to be emptied says that the device is full, so that the next student can work beside it', async () => {
  const first = await openPage()
  await first.claimAccountOwner(sessionOf('a'))
  await storeTask('hers')
  const { clear } = IDBObjectStore.prototype
  const clearing = vi.spyOn(IDBObjectStore.prototype, 'clear').mockImplementation(function (this: IDBObjectStore) {
    const request = clear.call(this)
    const refuse = () => Reflect.get(this.transaction, '_abort').call(this.transaction, 'QuotaExceededError')
    request.addEventListener('success', refuse)
    return request
  })
  await first.wipeAndReleaseOwner()
  await expect(readTasks()).rejects.toMatchObject({ name: 'QuotaExceededError' })
  clearing.mockRestore()
  expect(await readTasks()).toEqual([])
})

test('a study database that is broken does not keep the others closed', async () => {
  await openPage()
  const { open } = indexedDB
  vi.spyOn(indexedDB, 'open').mockImplementation((name, version) => {
    if (name === 'orvane-study') throw new DOMException('Internal error opening backing store', 'UnknownError')
    return open.call(indexedDB, name, version)
  })
  const { openDatabase } = await import('../storage/databases')
  const notes = await openDatabase('orvane-reader', { version: 1, upgrade: () => {}, onClosed: () => {} })
  expect(notes.name).toBe('orvane-reader')
  notes.close()
})

test("after a change of students in an older version, which knows no note, the data is the later one's", async () => {
  const first = await openPage()
  await first.claimAccountOwner(sessionOf('a'))
  await storeTask('hers')
  // The older version empties the stores and removes every key that it doesn't know.
  const database = await openStudy()
  await Promise.all([database.clear('tasks'), database.clear('meta')])
  await database.put('tasks', 'his', 'task')
  database.close()
  localStorage.clear()
  localStorage.setItem(ownerKey, 'b')

  await openPage()
  expect(await readTasks()).toEqual(['his'])
})

test('the last fifty commands of the server are remembered', () => {
  for (let id = 1; id <= 51; id++) markClientCommandSeen(`${id}`)
  const seen = getSeenClientCommands()
  expect([seen.size, seen.has('1'), seen.has('51')]).toEqual([50, false, true])
})
