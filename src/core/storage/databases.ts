import { type DBSchema, type IDBPDatabase, openDB } from 'idb'
import type { WipeScope } from '../owner/wipe'
import { finishWipe, noteDatabase, noteOwner, registerEmptying } from './unwiped'

/**
 * Every database of the device, with the wipe scope that empties it. Only a name in this table can be opened, so no
 * database can hold a student's data without the wipe knowing of it. Null means that no scope empties the whole of it.
 */
const databaseScopes = {
  'orvane-study': 'study',
  'orvane-reader': 'reader',
  'velmor-marks': 'reader',
  'orvane-html-marks': 'reader',
  'velmor-html-storage': 'reader',
  // The photos of the tutor's questions go with its conversations, which are in localStorage.
  'velmor-tutor': 'settings',
  // Downloaded catalogue files outlive a sign-out. The library registers an emptying that removes the student's own.
  'orvane-library': null,
  // Saved tracks and videos are the same for every student, so they stay on the device.
  'velmor-focus-music': null,
  'velmor-focus-video': null,
} as const satisfies Record<string, WipeScope | null>

type DatabaseName = keyof typeof databaseScopes

export const databasesOf = (scope: WipeScope) =>
  Object.entries(databaseScopes).flatMap(([name, own]) => (own === scope ? [name] : []))

for (const [name, scope] of Object.entries(databaseScopes)) if (scope) registerEmptying(name)

interface DatabaseOptions<Schema extends DBSchema> {
  version: number
  /** Creates the stores that are missing. */
  upgrade: (database: IDBPDatabase<Schema>) => void
  /** Is called when the connection closes, because a newer app version needs the database or the browser dropped it. */
  onClosed: () => void
}

export async function openDatabase<Schema extends DBSchema>(
  name: DatabaseName,
  { version, upgrade, onClosed }: DatabaseOptions<Schema>,
) {
  await finishWipe(name)
  const database = await openDB<Schema>(name, version, {
    upgrade,
    blocking(_current, _wanted, event) {
      onClosed()
      ;(event.target as IDBDatabase).close()
    },
    terminated: onClosed,
  })
  if (name === noteDatabase) void noteOwner(database as never).catch(() => {})
  return database
}
