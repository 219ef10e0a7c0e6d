import { openDB } from 'idb'
import { beforeEach, expect, test, vi } from 'vitest'
import { openPage, sessionOf } from '../testPage'
import { getSeenClientCommands, markClientCommandSeen } from './clientCommands'
import { buildStorageReport } from './storageReport'

const ownerKey = 'velmor.account-owner:v1'
const shelfOf = (owner: string) => JSON.stringify({ state: { owner } })

beforeEach(() => {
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

test('the last fifty commands of the server are remembered', () => {
  for (let id = 1; id <= 51; id++) markClientCommandSeen(`${id}`)
  const seen = getSeenClientCommands()
  expect([seen.size, seen.has('1'), seen.has('51')]).toEqual([50, false, true])
})
