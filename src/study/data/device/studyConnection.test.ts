import { deleteDB, openDB } from 'idb'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { StorageBusyError } from '@/core/storage/sharedDatabase'
import { controlClock, holdStudyDatabase, passTime } from '../store/testWindow'
import { callStudyDatabase } from './studyConnection'

const routines = (title: string) => ({ key: 'routines' as const, items: [{ title }] as never[] })
const read = () =>
  callStudyDatabase(['meta'], 'readonly', transaction => transaction.objectStore('meta').get('routines'))

beforeEach(() => deleteDB('orvane-study'))
afterEach(() => vi.useRealTimers())

test('work that fails half-way changes nothing', async () => {
  const failing = callStudyDatabase(['meta'], 'readwrite', async transaction => {
    await transaction.objectStore('meta').put(routines('half'))
    throw new Error('broken reply')
  })
  await expect(failing).rejects.toThrow('broken reply')
  expect(await read()).toBeUndefined()
})

test('a transaction that the browser drops is done again', async () => {
  let tries = 0
  await callStudyDatabase(['meta'], 'readwrite', async transaction => {
    await transaction.objectStore('meta').put(routines('kept'))
    if (++tries === 1) transaction.abort()
  })
  expect([tries, await read()]).toEqual([2, routines('kept')])
})

test('a database that could not be opened at first stays closed, so that no defaults are written over its data', async () => {
  vi.resetModules()
  const page = await import('./studyConnection')
  const callOf = () => page.callStudyDatabase(['meta'], 'readonly', async () => 'read')
  const newer = await openDB('orvane-study', 2)
  await expect(callOf()).rejects.toThrow()
  newer.close()
  await deleteDB('orvane-study')
  await expect(callOf()).rejects.toThrow()
})

test('a database that opens too late is not used for a call that was given up', async () => {
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] })
  const work = vi.fn(async () => {})
  const late = callStudyDatabase(['meta'], 'readwrite', work)
  vi.advanceTimersByTime(4000)
  await expect(late).rejects.toBeInstanceOf(StorageBusyError)
  vi.useRealTimers()
  await read()
  expect(work).not.toHaveBeenCalled()
})

test('waiting for another page ends after four seconds, own work does not', async () => {
  await read()
  controlClock('2026-03-25T08:00:00Z')
  const release = await holdStudyDatabase()
  const waiting = callStudyDatabase(['meta'], 'readwrite', async transaction => {
    await transaction.objectStore('meta').put(routines('late'))
  })
  const outcome = expect(waiting).rejects.toBeInstanceOf(StorageBusyError)
  await passTime(4)
  await outcome
  await release()
  expect(await read()).toBeUndefined()

  const until = Date.now() + 6000
  const long = callStudyDatabase(['meta'], 'readwrite', async transaction => {
    const meta = transaction.objectStore('meta')
    while (Date.now() < until) await meta.get('routines')
    await meta.put(routines('long'))
  })
  await passTime(7)
  await long
  expect(await read()).toEqual(routines('long'))
})
