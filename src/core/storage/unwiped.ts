import type { DBSchema, IDBPDatabase } from 'idb'
import { z } from 'zod'
import { withWebLock } from '../lock/webLock'
import { accountOwnerKey, unwipedKey } from '../owner/keptKeys'
import { reloadApp } from '../owner/reloadApp'
import { readOwner } from '../owner/storedOwner'
import { isDeviceFull } from './deviceFull'
import { openExistingDatabase } from './existingDatabase'
import { readStored, removeStored, writeStored, writeText } from './localStore'

// A wipe can fail: without any room left, the browser doesn't even open a database. What a wipe has left is listed in
// localStorage, and a listed database is emptied before anybody can use it again.
//
// A browser that starts without any room may also lose localStorage as a whole, and some browsers refuse it. The owner is
// then known from a note in the study database, and the list is made anew once somebody has signed in. The note is a
// record in a store that older versions of the app have, too. So it goes with the data when one of them wipes the device,
// and can't be mistaken for a note about the next student's data.

type Emptying<Schema = unknown> = (database: IDBPDatabase<Schema>) => Promise<unknown>

/** Removes the student's data, for each database that holds some. */
const emptyings = new Map<string, Emptying>()

/** Without `empty`, everything in the database is the student's. */
export function registerEmptying<Schema extends DBSchema>(name: string, empty?: Emptying<Schema>) {
  emptyings.set(name, (empty as Emptying | undefined) ?? clearStores)
}

async function clearStores(database: IDBPDatabase) {
  const stores = [...database.objectStoreNames]
  if (!stores.length) return
  const transaction = database.transaction(stores, 'readwrite')
  const clearing = stores.map(store => transaction.objectStore(store).clear())
  // If the browser has ended the transaction, its requests only say that it is over, and not that the device is full.
  await Promise.all([...clearing, transaction.done]).catch(error => {
    throw transaction.error ?? error
  })
}

/** Returns the databases that a wipe has left, or null if there is no list. */
const readUnwiped = () => readStored(unwipedKey, z.array(z.string()))

function writeUnwiped(names: string[]) {
  // Without a list, the note decides. An outdated list would hide what is left.
  if (!writeStored(unwipedKey, names)) removeStored(unwipedKey)
}

function noteUnwiped(name: string, isLeft: boolean) {
  const unwiped = readUnwiped() ?? []
  if (unwiped.includes(name) === isLeft) return
  writeUnwiped(isLeft ? [...unwiped, name] : unwiped.filter(other => other !== name))
}

/** Removes the student's data from the database. If that fails, it throws, and `finishWipe` tries again. */
export async function emptyDatabase(name: string) {
  try {
    const database = await openExistingDatabase(name)
    if (database) await emptyings.get(name)!(database).finally(() => database.close())
  } catch (error) {
    noteUnwiped(name, true)
    throw error
  }
  noteUnwiped(name, false)
}

export const noteDatabase = 'orvane-study'
const noteStore = 'meta'
const noteKey = 'owner'

/** Notes in the study database whose data the device holds. A device with little room may refuse it until later. */
export async function noteOwner(database: IDBPDatabase) {
  const owner = readOwner()
  const noted = (await database.get(noteStore, noteKey))?.owner
  if (!owner || noted === owner) return
  if (!noted) return database.put(noteStore, { key: noteKey, owner })
  // Somebody else has used the databases while the browser refused localStorage, so the list there is outdated.
  removeStored(unwipedKey)
  if (!readUnwiped()) reloadApp()
}

/** Returns the owner that the study database names, if there is one. Throws if it can't be read. */
export async function readNotedOwner(): Promise<string | undefined> {
  const database = await openExistingDatabase(noteDatabase)
  if (!database) return
  try {
    if (database.objectStoreNames.contains(noteStore)) return (await database.get(noteStore, noteKey))?.owner
  } finally {
    database.close()
  }
}

async function findUnwiped(name: string) {
  let noted: string | undefined
  try {
    noted = await readNotedOwner()
  } catch (error) {
    // A full device can read the note later. A study database that is broken must not take the others with it.
    if (name === noteDatabase || isDeviceFull(error)) throw error
    return []
  }
  const owner = readOwner()
  // localStorage was lost, and nobody has signed in since. Whoever does is now compared with the owner.
  if (noted && owner === null) writeText(accountOwnerKey, noted)
  const isForeign = noted && owner !== null && noted !== owner
  const unwiped = isForeign ? [...emptyings.keys()] : []
  writeUnwiped(unwiped)
  return unwiped
}

const longestWaitMs = 10_000

/** Must be called before a database is opened. Throws if what a wipe has left there still can't be removed. */
export async function finishWipe(name: string) {
  const isDone = () => !emptyings.has(name) || readUnwiped()?.includes(name) === false
  if (isDone()) return
  // A second window must not empty what this one has already begun to use.
  const finish = async () => {
    if (isDone()) return
    const unwiped = readUnwiped() ?? (await findUnwiped(name))
    // All are emptied now, because the note will name the new owner.
    const emptied = new Map(unwiped.map(left => [left, emptyDatabase(left)]))
    await Promise.allSettled(emptied.values())
    await emptied.get(name)
  }
  await withWebLock('velmor.unwiped', finish, longestWaitMs)
}
