import { type DBSchema, type IDBPDatabase, openDB } from 'idb'
import type { WipeScope } from '../owner/wipe'

/**
 * Every database of the device, with the wipe scope that empties it. Only a name in this table can be opened, so no
 * database can hold a student's data without the wipe knowing of it. Null means that the wipe leaves it alone.
 */
const databaseScopes = {
  'orvane-study': 'study',
  'orvane-reader': 'reader',
  'velmor-marks': 'reader',
  'orvane-html-marks': 'reader',
  'velmor-html-storage': 'reader',
  // The photos of the tutor's questions go with its conversations, which are in localStorage.
  'velmor-tutor': 'settings',
  // Downloaded catalogue files outlive a sign-out. The library's wipe hook removes the student's own files.
  'orvane-library': null,
  // Saved tracks and videos are the same for every student, so they stay on the device.
  'velmor-focus-music': null,
  'velmor-focus-video': null,
} as const satisfies Record<string, WipeScope | null>

type DatabaseName = keyof typeof databaseScopes

export const databasesOf = (scope: WipeScope) =>
  Object.entries(databaseScopes).flatMap(([name, own]) => (own === scope ? [name] : []))

interface DatabaseOptions<Schema extends DBSchema> {
  version: number
  /** Creates the stores that are missing. */
  upgrade: (database: IDBPDatabase<Schema>) => void
  /** Is called when the connection closes, because a newer app version needs the database or the browser dropped it. */
  onClosed: () => void
}

export function openDatabase<Schema extends DBSchema>(
  name: DatabaseName,
  { version, upgrade, onClosed }: DatabaseOptions<Schema>,
) {
  return openDB<Schema>(name, version, {
    upgrade,
    blocking(_current, _wanted, event) {
      onClosed()
      ;(event.target as IDBDatabase).close()
    },
    terminated: onClosed,
  })
}

/** Opens a database in whatever version it has. Returns null when it doesn't exist, and does not create it. */
export async function openExistingDatabase(name: string): Promise<IDBPDatabase | null> {
  try {
    return await openDB(name, undefined, {
      upgrade(_database, _oldVersion, _newVersion, creation) {
        creation.done.catch(() => {})
        creation.abort()
      },
    })
  } catch {
    return null
  }
}
